export default {
  brandHub: 'Merkevaresenter',
  myBrand: 'Min merkevare',
  portals: 'Portaler',
  share: 'Dele',
  memberPreview: {
    banner: 'Du ser dette arbeidsområdet som et vanlig medlem',
    exit: 'Avslutt forhåndsvisningen',
  },
}
