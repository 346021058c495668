export default {
  copyOf: 'Kopier {{name}}',
}
