export default {
  start: 'Start',
  newProject: 'Nytt prosjekt',
  designTemplates: 'Maler',
  templatesWords: 'Plakat, kort, meny, etikett',
}
