// client.js CERTIFICATE PORT   logs in to the game server's stand-in and writes what it hears, a line each.
const socket = require('socket.io-client')(`wss://127.0.0.1:${process.argv[3]}`,
    {transports: ['websocket'], reconnection: false, ca: require('fs').readFileSync(process.argv[2])});

for (const name of ['connect_error', 'error', 'disconnect'])
    socket.on(name, reason => { console.log(name, String(reason)); process.exit(); });
socket.on('connect', () => {
    socket.emit('get_active_match', {}, early => {
        console.log('early', JSON.stringify(early));
        socket.emit('login', {snIdentity: null, userId: null, platform: '1'}, answer => {
            console.log('login', answer.status, JSON.stringify(answer.currencies));
            socket.emit('change_user_name', {name: 'Jörg'}, () => {
                socket.emit('getUserInfo', {userId: answer.userInfoExtended.userInfo.userIdentity.userId}, user => {
                    console.log('name', user.userInfoExtended.userInfo.name);
                    socket.close();
                });
            });
        });
    });
});
