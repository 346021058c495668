export default {
  video: 'Video',
  newVideo: 'Ny video',
}
