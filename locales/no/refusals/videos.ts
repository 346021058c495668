export default {
  'This code has expired': 'Denne koden er utløpt',
  'The file has not arrived': 'Filen har ikke kommet frem',
  'Too many attempts. Wait a minute.': 'For mange forsøk. Vent et minutt.',
}
