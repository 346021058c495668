import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts({
  about: 'Styr driften av bedriften',
  aboutNamed: '{{name}} – styr driften av bedriften',
  'alerts.title': 'Haster',
  'alerts.failed': 'Det som haster, kunne ikke telles',
  'alerts.bills': 'Forfalte regninger',
  'alerts.billsText': '{{amount}} i forfalte regninger',
  'alerts.bank': 'Bevegelser som ikke er avstemt',
  'alerts.bankText': '{{number}} bevegelser må avstemmes',
  'alerts.onboarding': 'Nye som skal i gang',
  'alerts.onboardingText': '{{number}} ansatte venter på oppstart',
  allClear: 'Alt i orden',
  'figures.toPay': 'Å betale',
  'figures.toReceive': 'Å få inn',
  'figures.people': 'Ansatte',
  'figures.signatures': 'Ute til signering',
  ways: 'Sider under drift',
  'session.ends': 'Økten din utløper om 30 minutter',
  'session.endsText': 'Forny den for å forbli pålogget.',
  'session.refresh': 'Forny økten',
})
