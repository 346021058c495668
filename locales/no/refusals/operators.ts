export default {
  'There is no open invitation for this app': 'Det er ingen åpen invitasjon til denne appen',
  'Your role on the platform does not include this': 'Rollen din på plattformen omfatter ikke dette',
  'This workspace is being deleted for good and cannot be restored':
    'Arbeidsområdet slettes for godt og kan ikke hentes tilbake',
  'This workspace is not among the deleted ones any more': 'Arbeidsområdet er ikke lenger blant de slettede',
  'This support view has run out. Begin it again from the console.':
    'Denne visningen er utløpt. Begynn på nytt fra driften.',
  'You are only looking at this workspace, and cannot change it': 'Du ser bare på arbeidsområdet og kan ikke endre det',
  'This workspace no longer exists': 'Arbeidsområdet finnes ikke lenger',
  'This person is no longer a member': 'Personen er ikke lenger medlem',
  'Invalid domain format': 'Dette er ikke et domene',
  'No registrar is connected': 'Ingen registrar er koblet til',
  'The registrar does not answer. Try again in a few minutes.': 'Registraren svarer ikke. Prøv igjen om noen minutter.',
  'Only an operator who entered a code may do this': 'Bare en operatør som har oppgitt en kode, kan gjøre dette',
}
