/*
 * Supplies the Norwegian wording for entering, syncing and counting review figures, passing one
 * flat map through nestTexts and exporting the result.
 */
import { nestTexts } from '~/packages/core/languages/translationBundles'

/**
 * Placeholders such as {{name}}, {{platform}} and {{number}} must keep their exact spelling,
 * because callers fill them by name. The _one and _other endings follow the i18next plural
 * convention, so both belong to the base key reviews: 1 gives "1 omtale", 5 gives "5 omtaler".
 */
export default nestTexts({
  notSaved: 'Tallene kunne ikke lagres',
  enter: 'Skriv inn tallene fra {{name}}',
  save: 'Lagre tallene',
  rating: 'Vurdering, av 5',
  count: 'Antall omtaler',
  placeId: 'Steds-ID',
  placeIdHelp: 'Med den kan tallene hentes av seg selv',
  'i18n.reviewsSyncedSuccessfully': 'Omtalene er hentet',
  'i18n.enterStatsManually': 'Skriv inn tallene selv',
  'i18n.autoSyncUnavailableEnterStatsManually': 'Kunne ikke hentes automatisk. Skriv inn tallene selv',
  noSync: '{{platform}} kan ikke hentes automatisk. Skriv inn tallene selv.',
  unreachable: 'Plattformen svarte ikke.',
  failed: 'Tallene kunne ikke lastes',
  reviews_one: '{{number}} omtale',
  reviews_other: '{{number}} omtaler',
  none: 'Ingen tall ennå',
  sync: 'Hent',
})
