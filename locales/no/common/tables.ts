import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts({
  'column.name': 'Navn',
  'column.kind': 'Type',
  'column.status': 'Status',
  'column.changed': 'Endret',
  'column.description': 'Beskrivelse',
  'column.amount': 'Beløp',
  'column.person': 'Ansvarlig',
})
