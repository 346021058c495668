export default {
  appWanted: '{{name}} ber om {{app}}',
}
