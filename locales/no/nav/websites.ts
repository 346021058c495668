export default {
  websites: 'Nettsteder',
  website: 'Nettsted',
  newWebsite: 'Nytt nettsted',
  websitesWords: 'Nettbutikk, domene, hjemmeside',
}
