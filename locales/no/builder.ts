export default {
  text: 'Tekst',
  space: 'Plass',
  ground: 'Bakgrunn og kant',
  add: 'Legg til',
  parts: 'Deler av siden',
  look: 'Utseendet til det som er valgt',
}
