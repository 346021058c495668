export default {
  'Enter a price': 'Skriv inn en pris',
  'You may not make websites in this workspace': 'Du kan ikke lage nettsteder i dette arbeidsområdet',
  'You may not publish this website': 'Du kan ikke publisere dette nettstedet',
  'You may not change this website': 'Du kan ikke endre dette nettstedet',
  'Choose an address for the website first': 'Velg først en adresse for nettstedet',
  'A website needs an address': 'Et nettsted trenger en adresse',
  'This address is too long': 'Adressen er for lang',
  'This address is reserved. Please choose another': 'Adressen er reservert. Velg en annen',
  'Subdomain "{{a}}" is already taken. Please choose another': 'Adressen «{{a}}» er opptatt. Velg en annen',
  'This order cannot be changed': 'Bestillingen kan ikke endres',
  'Somebody else has taken this domain in the meantime': 'Noen andre har dette domenet nå',
  'You may not renew this domain': 'Du kan ikke fornye dette domenet',
  'This purchase no longer exists': 'Dette kjøpet finnes ikke',
  'This purchase belongs to somebody else': 'Dette kjøpet tilhører noen andre',
  'The template of this website does not allow it to be published':
    'Malen til dette nettstedet tillater ikke at det publiseres',
  'Some pages are missing. Publish again': 'Noen sider mangler. Publiser på nytt',
  'The website has changed in the meantime. Publish it again':
    'Nettstedet er endret i mellomtiden. Publiser det på nytt',
  'Other orders come first. Try again in a few minutes': 'Andre bestillinger går foran. Prøv igjen om noen minutter',
}
