export type Bank = {
  name: string
  domain: string
  /** Of its sign: ground and letters. */
  colors: [ground: string, letters: string]
  /** People are found there by a name such as "@halden", not by a number. */
  hasHandle?: boolean
}

const white = '#ffffff'

/** Banks that people choose by name; any other account is described by hand. */
export const banks: Record<string, Bank> = {
  anz: { name: 'ANZ', domain: 'anz.com.au', colors: ['#004165', white] },
  bankofamerica: { name: 'Bank of America', domain: 'bankofamerica.com', colors: ['#012169', white] },
  barclays: { name: 'Barclays', domain: 'barclays.co.uk', colors: ['#00aeef', white] },
  chase: { name: 'Chase', domain: 'chase.com', colors: ['#117aca', white] },
  citi: { name: 'Citi', domain: 'citi.com', colors: ['#056dae', white] },
  commbank: { name: 'Commonwealth Bank', domain: 'commbank.com.au', colors: ['#ffcc00', '#111111'] },
  danskebank: { name: 'Danske Bank', domain: 'danskebank.com', colors: ['#003755', white] },
  dbs: { name: 'DBS', domain: 'dbs.com.sg', colors: ['#e30613', white] },
  dnb: { name: 'DNB', domain: 'dnb.no', colors: ['#007272', white] },
  handelsbanken: { name: 'Handelsbanken', domain: 'handelsbanken.com', colors: ['#005fa5', white] },
  hsbc: { name: 'HSBC', domain: 'hsbc.com', colors: ['#db0011', white] },
  lloyds: { name: 'Lloyds Bank', domain: 'lloydsbank.com', colors: ['#006a4d', white] },
  monzo: { name: 'Monzo', domain: 'monzo.com', colors: ['#14233c', white] },
  nab: { name: 'NAB', domain: 'nab.com.au', colors: ['#c20000', white] },
  natwest: { name: 'NatWest', domain: 'natwest.com', colors: ['#42145f', white] },
  nordea: { name: 'Nordea', domain: 'nordea.com', colors: ['#0000a0', white] },
  ocbc: { name: 'OCBC', domain: 'ocbc.com', colors: ['#e1251b', white] },
  paypal: { name: 'PayPal', domain: 'paypal.com', colors: ['#003087', white], hasHandle: true },
  revolut: { name: 'Revolut', domain: 'revolut.com', colors: ['#191c1f', white], hasHandle: true },
  sparebank1: { name: 'SpareBank 1', domain: 'sparebank1.no', colors: ['#002776', white] },
  starling: { name: 'Starling Bank', domain: 'starlingbank.com', colors: ['#6935d3', white] },
  uob: { name: 'UOB', domain: 'uob.com.sg', colors: ['#005eb8', white] },
  wellsfargo: { name: 'Wells Fargo', domain: 'wellsfargo.com', colors: ['#d71e28', white] },
  westpac: { name: 'Westpac', domain: 'westpac.com.au', colors: ['#da1710', white] },
  wise: { name: 'Wise', domain: 'wise.com', colors: ['#9fe870', '#163300'] },
  xero: { name: 'Xero', domain: 'xero.com', colors: ['#13b5ea', white] },
}

/** Whether a service keeps the lines of an account; all others come by statements. */
export const isSynced = (provider: string): boolean => provider === 'wise' || provider === 'xero'

export const chosenBanks = Object.entries(banks).filter(([id]) => !isSynced(id))

export const bankOf = (id: string | null | undefined): Bank | undefined => banks[(id ?? '').toLowerCase()]
