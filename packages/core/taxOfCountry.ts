const rates: Record<string, number> = Object.fromEntries(
  'NO 25|AU 10|IT 22|GB 20|SG 9|SE 25|DK 25|FI 25.5|IS 24|DE 19|AT 20|CH 8.1|NL 21|BE 21|FR 20|ES 21|PT 23|IE 23|PL 23|NZ 15|BG 20|CY 19|CZ 21|EE 24|GR 24|HR 25|HU 27|LT 21|LU 17|LV 21|MT 18|RO 21|SI 22|SK 23|KZ 16|IL 18'
    .split('|')
    .map((pair) => pair.split(' '))
    .map(([country, rate]) => [country, Number(rate)]),
)

/** The usual tax on sales in percent. Undefined where it depends on the place or the trade. */
export const taxOfCountry = (country: string): number | undefined => rates[country]
