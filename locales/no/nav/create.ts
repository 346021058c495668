export default {
  start: 'Start',
}
