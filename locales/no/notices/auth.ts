export default {
  joinWanted: '{{address}} ber om å bli med i {{workspace}}',
  joinByLink: 'Via lenken «{{link}}»',
  joinByDomain: 'Adresser hos {{domain}} kan spørre',
}
