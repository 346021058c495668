export default {
  'saving.failed': 'Lagringen mislyktes',
  'saving.unknownError': 'Ukjent feil under lagring',
}
