export default {
  open: 'Åpne',
  'i18n.pendingVerification': 'Venter på bekreftelse',
  'i18n.verificationFailed': 'Bekreftelsen mislyktes',
  'i18n.verified': 'Bekreftet',
}
