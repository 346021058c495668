export default {
  'The recording file is no longer available.': 'Filen til opptaket finnes ikke lenger.',
  'You may not open this recording': 'Du kan ikke åpne dette opptaket',
}
