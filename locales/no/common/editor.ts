export default {
  'save.failed': 'Lagringen mislyktes',
  'save.unknownError': 'Ukjent feil under lagring',
}
