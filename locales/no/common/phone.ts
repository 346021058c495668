export default {
  'phone.notSaved': '{{name}} kunne ikke lagres',
  'phone.saveOrShare': 'Lagre eller del',
  'phone.share': 'Del',
  'phone.notInApp': 'Denne siden kan ikke åpnes i appen',
  'phone.copyAddress': 'Kopier adressen',
  'phone.stay': 'Siden blir stående, så ingenting går tapt.',
  'phone.kinds': 'Bilder og PDF-filer kan åpnes fra andre apper.',
  'phone.notOpened': '{{name}} kunne ikke åpnes',
}
