export default {
  'home.checklist.steps.mailbox.title': 'Lag postkassen din',
  'home.checklist.steps.mailbox.description': 'Kunder og kolleger skriver til deg her, og det du sender, kommer herfra',
  open: 'Åpne',
  'i18n.pendingVerification': 'Venter på bekreftelse',
  'i18n.verificationFailed': 'Bekreftelsen mislyktes',
  'i18n.verified': 'Bekreftet',
}
