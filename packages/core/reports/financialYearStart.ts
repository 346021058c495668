/** The first day of the financial year in which a day lies. `startMonth` is 1 for January. */
export function financialYearStart(day: string, startMonth: number): string {
  const [year = 0, month = 1] = day.split('-').map(Number)
  return `${month < startMonth ? year - 1 : year}-${String(startMonth).padStart(2, '0')}-01`
}
