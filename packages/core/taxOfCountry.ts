const rates: Record<string, number> = Object.fromEntries(
  'NO 25|AU 10|IT 22|GB 20|SG 9|SE 25|DK 25|FI 25.5|IS 24|DE 19|AT 20|CH 8.1|NL 21|BE 21|FR 20|ES 21|PT 23|IE 23|PL 23|NZ 15|BG 20|CY 19|CZ 21|EE 24|GR 24|HR 25|HU 27|LT 21|LU 17|LV 21|MT 18|RO 21|SI 22|SK 23|KZ 16|IL 18|JP 10|KR 10|PH 12|TW 5|TH 7|VN 10|BD 15|TR 20|RU 22|UA 20|RS 20|BA 17|ME 21|MK 18|AL 20|MD 20|GE 18|SA 15|AE 5|BH 10|OM 5|EG 14|MA 20|ZA 15|MX 16|CL 19|CO 19|AR 21|PE 18|UY 22|LI 8.1|MC 20'
    .split('|')
    .map((pair) => pair.split(' '))
    .map(([country, rate]) => [country, Number(rate)]),
)

/** The usual tax on sales in percent. Undefined where it depends on the place or the trade. */
export const taxOfCountry = (country: string): number | undefined => rates[country]
