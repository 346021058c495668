import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts({
  'switcher.lockedSection': 'Låste Glimmora-arbeidsområder',
  'locked.title': '{{name}} er ikke her ennå',
  'locked.text': 'Det ligger fortsatt hos Glimmora. Brukerstøtten kan flytte det hit, med folk og filer.',
  'locked.ask': 'Spør brukerstøtten',
  'locked.asked': 'Brukerstøtten har fått spørsmålet',
  'locked.where': 'Du finner svaret under Min støtte',
})
