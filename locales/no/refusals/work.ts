export default {
  'An approval is approved or rejected': 'En godkjenning blir godkjent eller avslått',
  'An automation needs a trigger and something to do':
    'En automatisering må ha noe som starter den, og noe den skal gjøre',
  'Only administrators decide what needs an approval': 'Bare administratorer kan bestemme hva som trenger godkjenning',
  'Tasks need another status of the same workflow': 'Velg en annen status i samme arbeidsflyt for oppgavene',
  'This approval does not wait for you': 'Det er ikke du som skal avgjøre dette',
  'Nobody who can open this project may approve this step. Name an approver in the task':
    'Ingen som kan åpne dette prosjektet, kan godkjenne dette steget. Velg en godkjenner i oppgaven',
  'This request waits for an approval': 'Denne forespørselen venter på godkjenning',
  'This request was declined': 'Denne forespørselen ble avslått',
  'This workspace has no private projects': 'Dette arbeidsområdet har ingen private prosjekter',
  'Too many comments. Wait a minute': 'For mange kommentarer. Vent et minutt',
  'You may not change this workflow': 'Du kan ikke endre denne arbeidsflyten',
  'You may not give this task to others': 'Du kan ikke gi denne oppgaven til andre',
  'You may not make a task of this request': 'Du kan ikke lage en oppgave av denne forespørselen',
  'You may not hand this task to a bot': 'Du kan ikke gi denne oppgaven til en bot',
  'This draft no longer waits for an answer': 'Dette utkastet venter ikke lenger på svar',
  'You may not move this task': 'Du kan ikke flytte denne oppgaven',
  'You may not share this project': 'Du kan ikke dele dette prosjektet',
}
