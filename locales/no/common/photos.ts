export default {
  'toolOptions.contiguous': 'Sammenhengende',
  'toolOptions.feather': 'Myk kant',
  'toolOptions.hardness': 'Hardhet',
  'toolOptions.opacity': 'Dekkevne',
  'toolOptions.size': 'Størrelse',
  'toolOptions.strength': 'Styrke',
  'toolOptions.tolerance': 'Toleranse',
}
