export default {
  photo: 'Foto',
  newPhoto: 'Nytt foto',
}
