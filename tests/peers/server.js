// server.js CERTIFICATE KEY   writes its port, and answers until its client has gone.
const fs = require('fs');
const server = require('https').createServer({cert: fs.readFileSync(process.argv[2]), key: fs.readFileSync(process.argv[3])});
const io = require('socket.io')(server, {pingInterval: 300, pingTimeout: 2000});

io.on('connection', socket => {
    socket.on('login', (body, answer) => {
        answer({name: body.name, text: 'x'.repeat(300000)});
        socket.emit('update_currencies', {coins: 1, gems: 2});
    });
    socket.on('leave', () => socket.disconnect());
    socket.on('disconnect', () => setTimeout(process.exit, 100));
});
server.listen(0, '127.0.0.1', () => console.log(server.address().port));
setTimeout(process.exit, 60000);
