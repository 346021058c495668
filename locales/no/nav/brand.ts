export default {
  brandHub: 'Merkevaresenter',
  myBrand: 'Min merkevare',
  memberPreview: {
    banner: 'Du ser dette arbeidsområdet som et vanlig medlem',
    exit: 'Avslutt forhåndsvisningen',
  },
}
