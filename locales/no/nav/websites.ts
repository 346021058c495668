export default {
  websites: 'Nettsteder',
  websitesWords: 'Nettbutikk, domene, hjemmeside',
}
