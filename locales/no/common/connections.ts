export default {
  connect: 'Koble til',
  nowConnected: 'Koblet til. Prøv igjen',
  copyOf: 'Kopier {{name}}',
}
