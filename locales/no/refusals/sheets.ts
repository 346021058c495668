export default {
  'Google Sheets cannot be reached': 'Google Sheets kan ikke nås',
  'The sheet is larger than 20 MB': 'Arket er større enn 20 MB',
  'There is nothing in this template': 'Det er ingenting i denne malen',
  'This template is changed in its editor': 'Denne malen endres i editoren sin',
  'You may not change this template': 'Du kan ikke endre denne malen',
}
