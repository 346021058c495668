export default {
  start: 'Start',
  designTemplates: 'Maler',
  templatesWords: 'Plakat, kort, meny, etikett',
}
