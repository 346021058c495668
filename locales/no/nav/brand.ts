export default {
  brandHub: 'Merkevaresenter',
  memberPreview: {
    banner: 'Du ser dette arbeidsområdet som et vanlig medlem',
    exit: 'Avslutt forhåndsvisningen',
  },
}
