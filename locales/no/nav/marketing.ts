export default {
  grow: 'Vekst',
  campaigns: 'Kampanjer',
  campaign: 'Kampanje',
  newCampaign: 'Ny kampanje',
  segments: 'Segmenter',
  newSegment: 'Nytt segment',
  senders: 'Avsenderadresser',
  sendersDesc: 'Adresser på egne domener som kampanjer sendes fra',
  sendersWords: 'kampanjer nyhetsbrev fra svar markedsføring',
}
