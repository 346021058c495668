export default { channel: 'Kanal', manageChat: 'Administrer chatten' }
