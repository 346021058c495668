export default {
  start: 'Start',
  newProject: 'Nytt prosjekt',
  designTemplates: 'Maler',
  templatesWords: 'Plakat, kort, meny, etikett',
  embedding: 'Innbygging',
  embeddingDesc: 'Vis design, ark og nettsteder på andre nettsteder',
  embeddingWords: 'bygge inn iframe nettsted kode design',
  shortVideos: 'Korte videoer',
  shortVideosWords: 'reels innlegg ideer manus kalender sosiale medier',
}
