export default {
  answers: { 'api.stripe.com/v1/payment_links': () => ({ object: 'list', url: '/v1/payment_links', data: [] }) },
  /** A key that an administrator may have copied. */
  keys: { rk_test_kilnkilnkiln4f2a: { email: 'kiln@stripe.example', name: 'Halden Ceramics' } },
}
