export default {
  'toolbar.backgroundColor': 'Bakgrunnsfarge',
  'toolbar.foregroundColor': 'Forgrunnsfarge',
  'toolbar.swapColors': 'Bytt farger',
  'toolbar.defaultColors': 'Standardfarger',
}
