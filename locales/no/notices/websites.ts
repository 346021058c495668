export default {
  websiteOrder: 'Ny bestilling: {{number}}',
}
