export default {
  booked: '{{name}} bestilte {{title}}',
  imported: 'Importert: {{name}}',
  importedAll: '{{added}} nye, {{known}} fantes allerede, {{refused}} kunne ikke tas inn',
  importedKnown: '{{added}} nye, {{known}} fantes allerede',
  importedNew: '{{added}} nye',
  proposalOpened: 'Tilbud åpnet: {{title}}',
  proposalSignedPart: 'Tilbud signert ({{signed}} av {{all}}): {{title}}',
  proposalSigned: 'Tilbud signert: {{title}}',
  proposalDeclined: 'Tilbud avslått: {{title}}',
}
