export default {
  grow: 'Vekst',
  campaigns: 'Kampanjer',
  campaign: 'Kampanje',
  newCampaign: 'Ny kampanje',
  newSequence: 'Ny sekvens',
  segments: 'Segmenter',
  newSegment: 'Nytt segment',
  senders: 'Avsenderadresser',
  sendersDesc: 'Adresser på egne domener som kampanjer sendes fra',
  sendersWords: 'kampanjer nyhetsbrev fra svar markedsføring',
}
