export default {
  newDesign: 'Nytt design',
}
