export default {
  'earningRules.trigger.birthday': 'Bursdag',
  'earningRules.trigger.referral': 'Anbefaling',
  'earningRules.trigger.review': 'Omtale',
  'earningRules.trigger.signup': 'Registrering',
  'earningRules.trigger.spend': 'For hver {{symbol}} brukt',
  'earningRules.trigger.visit': 'Besøk',
  'i18n.addPhoto2': 'Legg til bilde',
  'i18n.custom': 'Egendefinert',
  'tillManagement.payIn': 'Penger inn',
  'tillManagement.payOut': 'Penger ut',
  'tillManagement.staffTill': 'Kassen til {{name}}',
  'tillManagement.till': 'Kasse',
}
