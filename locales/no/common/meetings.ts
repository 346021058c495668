export default {
  'telecom.interestNotSent': 'Ønsket ditt kunne ikke sendes',
}
