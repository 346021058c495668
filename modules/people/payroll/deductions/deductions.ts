/*
 * Ties the stored codes for a deduction's kind and frequency to words that can be translated.
 * Screens look up a code and get a translation key with its English text, so a new code needs an
 * entry here.
 */
import { text, type Text } from '~/packages/core/text'

export const deductionKinds: Record<string, Text> = {
  pension: text('payroll:deduction.kind.pension', 'Pension'),
  insurance: text('payroll:deduction.kind.insurance', 'Insurance'),
  union: text('payroll:deduction.kind.union', 'Union fee'),
  loan: text('payroll:deduction.kind.loan', 'Loan'),
  garnishment: text('payroll:deduction.kind.garnishment', 'Garnishment'),
  other: text('payroll:deduction.kind.other', 'Other'),
}

export const deductionFrequencies: Record<string, Text> = {
  per_paycheck: text('payroll:deduction.each', 'Each pay run'),
  monthly: text('payroll:deduction.monthly', 'Every month'),
  annual: text('payroll:deduction.annual', 'Every year'),
}
