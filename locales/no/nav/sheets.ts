export default {
  sheet: 'Regneark',
  newSheet: 'Nytt regneark',
}
