export default {
  'export.missing_one': '{{count}} bilde kunne ikke lastes og mangler i filen.',
  'export.missing_other': '{{count}} bilder kunne ikke lastes og mangler i filen.',
  'export.incomplete': 'Noe mangler',
}
