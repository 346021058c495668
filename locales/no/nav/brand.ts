export default {
  brandHub: 'Merkevaresenter',
  myBrand: 'Min merkevare',
  portals: 'Portaler',
  printOrders: 'Trykkbestillinger',
  insights: 'Innsikt',
  share: 'Dele',
  memberPreview: {
    ofGroup: 'Du ser dette arbeidsområdet som medlem av {{group}}',
    banner: 'Du ser dette arbeidsområdet som et vanlig medlem',
    exit: 'Avslutt forhåndsvisningen',
  },
}
