export default {
  'requireStaff.default.title': 'Dette området er ikke satt opp ennå',
  'requireStaff.default.description': 'Be en administrator om å legge deg til som teammedlem for å åpne det.',
  'requireStaff.certifications.title': 'Sertifikatene dine er ikke satt opp ennå',
  'requireStaff.certifications.description': 'Be en administrator om å legge deg til som teammedlem for å ha dem her.',
  'requireStaff.onboarding.title': 'Innføringen din er ikke satt opp ennå',
  'requireStaff.onboarding.description': 'Be en administrator om å legge deg til som teammedlem for å begynne.',
  'requireStaff.self': 'Legg til deg selv blant de ansatte for å åpne det.',
}
