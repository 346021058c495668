/** "Strandgata 9, 5013 Bergen" names a street, a postcode and a town. */
export function placeIn(address: string): { address_line1: string; postal_code?: string; city?: string } {
  const comma = address.lastIndexOf(',')
  const [, postal_code, city] = /^(\d{4,5}) (\D+)$/.exec(address.slice(comma + 1).trim()) ?? []
  return comma > 0 && city
    ? { address_line1: address.slice(0, comma).trim(), postal_code, city }
    : { address_line1: address }
}
