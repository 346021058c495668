export default {
  'home.checklist.steps.mailbox.title': 'Lag postkassen din',
  'home.checklist.steps.mailbox.description': 'Kunder og kolleger skriver til deg her, og det du sender, kommer herfra',
  open: 'Åpne',
  'i18n.pendingVerification': 'Venter på bekreftelse',
  'i18n.verificationFailed': 'Bekreftelsen mislyktes',
  'i18n.verified': 'Bekreftet',
  'i18n.loading': 'Laster …',
  'i18n.availabilitySubmitted': 'Tidene er sendt!',
  'i18n.nameAndEmailRequired': 'Navn og e-post må fylles ut',
  'i18n.pleaseSelectAtLeastOneTime': 'Velg minst én time',
  'i18n.emailDomainSetup': 'Sett opp e-postdomene',
  'i18n.emailDomainSetupText': 'Legg til og bekreft domenet ditt for å sende e-post fra din egen adresse.',
}
