export default {
  'This code has ended': 'Denne koden er utløpt',
  'The file has not arrived': 'Filen har ikke kommet frem',
  'Too many tries. Wait a minute.': 'For mange forsøk. Vent et minutt.',
}
