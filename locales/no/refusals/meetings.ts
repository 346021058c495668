export default {
  'Only its host cancels a meeting': 'Bare verten kan avlyse møtet',
  'Only its host changes a meeting': 'Bare verten kan endre møtet',
  'The meeting needs a title and a time': 'Møtet trenger en tittel og et tidspunkt',
  'There is no such recording': 'Opptaket finnes ikke',
}
