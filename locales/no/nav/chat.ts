export default { channel: 'Kanal' }
