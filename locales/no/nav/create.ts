export default {
  start: 'Start',
  newProject: 'Nytt prosjekt',
  designTemplates: 'Maler',
  templatesWords: 'Plakat, kort, meny, etikett',
  shortVideos: 'Korte videoer',
  shortVideosWords: 'reels innlegg ideer manus kalender sosiale medier',
}
