import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts({
  'markdownToolbar.bold': 'Fet',
  'markdownToolbar.boldText': 'fet tekst',
  'markdownToolbar.italic': 'Kursiv',
  'markdownToolbar.italicText': 'kursiv tekst',
  'markdownToolbar.list': 'Liste',
  'markdownToolbar.item': 'punkt',
  'markdownToolbar.link': 'Lenke',
  'markdownToolbar.linkText': 'lenketekst',
  'permissionGate.disabledTooltip': 'Du har ikke tillatelse til denne handlingen',
})
