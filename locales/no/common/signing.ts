export default {
  'signature.drawHere': 'Signer her',
  'signature.clear': 'Tøm',
  'signature.deviceFailed': 'Bekreftelsen på enheten mislyktes',
  'signature.deviceCancelled': 'Bekreftelsen på enheten ble avbrutt',
  'signature.deviceOther': 'Bekreftelsen på enheten mislyktes. Signer på en annen måte.',
}
