export default {
  newNewsletter: 'Nytt nyhetsbrev',
  newsletter: 'Nyhetsbrev',
}
