export default {
  'assetCard.downloadFailed': 'Nedlastingen mislyktes',
  'signature.notOpened': 'Dokumentet kunne ikke åpnes',
  'settingsEntity.pageTitle': 'Selskap',
  'settingsEntity.pageDescription': 'Opplysningene om selskapet står på fakturaer, kontrakter og andre dokumenter',
  'settingsEntity.lookupAppliedReview': 'Forslagene er fylt inn. Se over dem før du lagrer.',
  'settingsEntity.toasts.pdfParsedReviewTheDetailsBelow': 'Dokumentet er lest. Se over opplysningene nedenfor.',
  'settingsEntity.toasts.documentDefaultsSeeded': 'Det som er vanlig i landet, er fylt inn. Se over og lagre.',
  'settingsEntity.toasts.logoUploadedSaveToApply': 'Logoen er lastet opp. Lagre for å ta den i bruk.',
  'settingsEntity.toasts.uploadFailed': 'Opplastingen mislyktes',
  'settingsEntity.toasts.pleaseUploadAnImageFile': 'Velg en bildefil',
  'settingsEntity.toasts.logoMustBeUnder2mb': 'Logoen må være mindre enn 2 MB',
}
