export default {
  'Somebody has already decided': 'Dette er allerede avgjort',
  'That is a lot for one minute. Try again in a moment': 'Dette var mye på ett minutt. Prøv igjen om et øyeblikk',
  'There is no such approval': 'Godkjenningen finnes ikke',
  'This approval can only go to a colleague who may decide on it':
    'Denne godkjenningen kan bare gis videre til en kollega som kan avgjøre den',
  'This approval has expired': 'Denne godkjenningen er utløpt',
  'This takes too long to open. Whoever made it has to make it smaller':
    'Dette tar for lang tid å åpne. Den som laget det, må gjøre det mindre',
  'This took too long. Try again with less': 'Dette tok for lang tid. Prøv igjen med mindre',
  'That is too much at once. Try again in a moment': 'Dette er for mye på én gang. Prøv igjen om et øyeblikk',
  'That is too much at once. Wait for the last answers': 'Dette er for mye på én gang. Vent på de siste svarene',
  'You have sent a lot today. Continue tomorrow': 'Du har sendt svært mye i dag. Fortsett i morgen',
  'Your last request took too long. Try again in a moment':
    'Det du ba om sist, tok for lang tid. Prøv igjen om et øyeblikk',
}
