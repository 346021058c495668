export default {
  'mobileUpload.uploadFailedWithStatus': 'Opplastingen mislyktes med status {{status}}',
  'brandKitPanel.noBrandKits': 'Fant ingen merkevaresett',
  'brandKitPanel.emptyHint': 'Lag merkevaresett i merkevaresenteret for <b>{{name}}</b> for å se dem her.',
  'brandKitPanel.uploadBrandAssetsButton': 'Last opp merkevarefiler',
  'placeholdersPanel.clickToAdd': 'Klikk for å legge til',
  'placeholdersPanel.copiedToken': 'Kopierte {{token}}',
  'placeholdersPanel.unlink': 'Løs koblingen',
  'placeholdersPanel.connect': 'Koble til',
  'placeholdersPanel.untitledClip': 'Klipp uten navn',
}
