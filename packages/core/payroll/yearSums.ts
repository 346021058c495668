export type YearSums = Record<'year_gross' | 'year_tax' | 'year_net', number | null>

/** What the company has paid somebody since the year began, as their payslip tells it. */
export const yearSums = ({ year_gross, year_tax, year_net }: YearSums) =>
  [
    { key: 'payroll:figure.gross', english: 'Gross', amount: year_gross },
    { key: 'payroll:taxes', english: 'Tax and contributions', amount: year_tax },
    { key: 'payroll:figure.net', english: 'Net', amount: year_net },
  ].flatMap(({ amount, ...name }) => (amount === null ? [] : { ...name, amount }))
