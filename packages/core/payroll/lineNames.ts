import { text, type Text } from '~/packages/core/text'

/** What lines of a payslip are called that nobody has named. */
export const lineNames: Record<string, Text> = {
  salary: text('payroll:line.salary', 'Salary'),
  unpaidLeave: text('payroll:line.unpaidLeave', 'Unpaid leave'),
  hours: text('payroll:line.hours', 'Hours'),
  overtime: text('payroll:line.overtime', 'Overtime'),
  bonus: text('payroll:line.bonus', 'Bonus'),
  correction: text('payroll:line.correction', 'Correction'),
  commission: text('payroll:line.commission', 'Commission'),
  incomeTax: text('payroll:line.incomeTax', 'Income tax'),
  federal: text('payroll:line.federal', 'Federal tax'),
  state: text('payroll:line.state', 'State tax'),
  local: text('payroll:line.local', 'Local tax'),
  socialSecurity: text('payroll:line.socialSecurity', 'Social security'),
  medicare: text('payroll:line.medicare', 'Medicare'),
  additionalMedicare: text('payroll:line.additionalMedicare', 'Additional Medicare'),
  super: text('payroll:line.super', 'Superannuation'),
}

type Words = (key: string, english: string) => string

export const nameOfLine = ({ key, name }: { key: string; name?: string }, t: Words): string => {
  const known = lineNames[key]
  return name ?? (known ? t(known.key, known.english) : key)
}
