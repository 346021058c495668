import type { PrintProvider } from './shop'

/** Who prints what customers order. `product` is an example of what a template is called there; those without one only get mail. */
export const printProviders: PrintProvider[] = [
  { id: 'gelato', name: 'Gelato', product: 'cards_pf_a5_pt_350-gsm-coated-silk_cl_4-4_ver' },
  { id: 'cloudprinter', name: 'Cloudprinter', product: 'brochure_pb_a5_p_fc' },
  { id: 'printify', name: 'Printify', product: '9/5/17887', takesPictures: true },
  { id: 'flyeralarm', name: 'Flyeralarm' },
]

/** Those that may print something; all where none is named that still exists. */
export function allowedProviders(ids: string[]): PrintProvider[] {
  const allowed = printProviders.filter(({ id }) => ids.includes(id))
  return allowed.length > 0 ? allowed : printProviders
}
