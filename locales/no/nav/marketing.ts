export default {
  grow: 'Vekst',
  campaigns: 'Kampanjer',
  campaign: 'Kampanje',
  newCampaign: 'Ny kampanje',
  segments: 'Segmenter',
  newSegment: 'Nytt segment',
}
