export default {
  'security.title': 'Beskytt kontoen din',
  'security.answer':
    'Under **Innstillinger › Sikkerhet** endrer du passordet, legger til en autentiseringsapp eller en sikkerhetsnøkkel, og logger ut enheter du ikke bruker lenger.',
  'security.open': 'Åpne Sikkerhet',
}
