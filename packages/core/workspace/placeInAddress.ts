/** "Strandgata 9, 5013 Bergen" names a street, a postcode and a town; "〒611-0021 京都府宇治市1-2" begins with the postcode. */
export function placeIn(address: string): { address_line1: string; postal_code?: string; city?: string } {
  const [, code, place] = /^〒?(\d{3}-?\d{4}) ?(\S.*)$/.exec(address) ?? []
  if (code && place) return { address_line1: place, postal_code: code }
  const comma = address.lastIndexOf(',')
  const [, postal_code, city] = /^(\d{4,5}) (\D+)$/.exec(address.slice(comma + 1).trim()) ?? []
  return comma > 0 && city
    ? { address_line1: address.slice(0, comma).trim(), postal_code, city }
    : { address_line1: address }
}
