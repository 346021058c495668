export default {
  'i18n.addPhoto2': 'Legg til bilde',
  'i18n.custom': 'Egendefinert',
  'tillManagement.payIn': 'Penger inn',
  'tillManagement.payOut': 'Penger ut',
  'tillManagement.staffTill': 'Kassen til {{name}}',
  'tillManagement.till': 'Kasse',
}
