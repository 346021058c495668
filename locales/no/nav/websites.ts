export default {
  newWebsite: 'Nytt nettsted',
  website: 'Nettsted',
}
