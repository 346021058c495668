export default {
  'Somebody has already decided': 'Dette er allerede avgjort',
  'There is no such approval': 'Godkjenningen finnes ikke',
  'This approval can only go to a colleague who may decide on it':
    'Denne godkjenningen kan bare gis videre til en kollega som kan avgjøre den',
  'This approval has expired': 'Denne godkjenningen er utløpt',
}
