export default {
  'You may not make websites in this workspace': 'Du kan ikke lage nettsteder i dette arbeidsområdet',
  'You may not publish this website': 'Du kan ikke publisere dette nettstedet',
  'You may not change this website': 'Du kan ikke endre dette nettstedet',
  'Choose an address for the website first': 'Velg først en adresse for nettstedet',
  'A website needs an address': 'Et nettsted trenger en adresse',
  'This address is too long': 'Adressen er for lang',
  'This address is reserved. Please choose another.': 'Adressen er reservert. Velg en annen.',
  'Subdomain "{{a}}" is already taken. Please choose another.': 'Adressen «{{a}}» er opptatt. Velg en annen.',
  'This order can not be changed': 'Bestillingen kan ikke endres',
}
