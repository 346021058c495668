export default {
  'Choose a photo or a short clip': 'Velg et bilde eller et kort klipp',
  'Enter an address such as kari@example.com': 'Skriv en adresse som kari@example.com',
  'Only the host adds photos to this event': 'Verten legger ut bildene fra dette arrangementet',
  'The host has closed this part': 'Verten har stengt denne delen',
  'This event asks for no addresses': 'Dette arrangementet ber ikke om adresser',
  'This event has ended': 'Arrangementet er over',
  'This event is full. Ask the host to make room': 'Arrangementet er fullt. Be verten om å rydde plass',
  'This event takes photos only': 'Dette arrangementet tar bare imot bilder',
  'This photo can’t be read. Try another one': 'Bildet kan ikke leses. Prøv et annet',
  'Too many votes have come from your network': 'Det har kommet for mange stemmer fra nettverket ditt',
  'This vote is over': 'Denne avstemningen er over',
}
