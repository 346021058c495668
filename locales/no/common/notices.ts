export default {
  'errors.networkRequestFailed': 'Ingen kontakt med serveren',
  'errors.networkRequestFailedDescription':
    'En eller flere forespørsler nådde ikke serveren. Sjekk nettforbindelsen og prøv igjen. Fortsetter det, hjelper det som regel å laste siden på nytt.',
  'failure.title': 'Det gikk ikke',
  'failure.forbidden': 'Du har ikke rett til å gjøre dette. Spør en administrator',
  'failure.taken': 'Dette finnes allerede',
  'failure.linked': 'Andre oppføringer bruker det fortsatt',
  'failure.changed': 'En kollega har endret det i mellomtiden',
  'failure.gone': 'En kollega har slettet det',
  'update.ready': '🚀 En ny versjon er klar',
  'update.readyText':
    'Appen ble oppdatert mens du brukte den. Last den inn på nytt for å få den nyeste versjonen – arbeidet ditt er lagret.',
  'update.reload': 'Last inn nå',
  'update.later': 'Senere',
  'update.notSaved': 'Arbeidet ditt kunne ikke lagres',
  'update.stay': 'Siden blir som den er. Lagre, og last inn på nytt.',
  'failure.offline': 'Dette krever en tilkobling. Prøv igjen når du er på nett',
}
