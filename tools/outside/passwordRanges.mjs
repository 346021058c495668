/** Hashes of leaked passwords by their first five characters. It knows "password", and fails for hashes that begin with a zero. */
export default {
  answers: { 'ranges.example': undefined },
  receive: ({ url, headers }) => {
    const prefix = url.slice(-5)
    if (prefix.startsWith('0') || headers['add-padding'] !== 'true') return { status: 503, body: {} }
    const padding = '003D68EB55068C33ACE09247EE4C639306B:0'
    return { csv: [padding, ...(prefix === '5BAA6' ? ['1E4C9B93F3F0682250B6CF8331B7EE68FD8:42'] : [])].join('\r\n') }
  },
}
