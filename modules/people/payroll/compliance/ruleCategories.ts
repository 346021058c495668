import { text } from '~/packages/core/text'

/** What a rule of payroll is about. */
export const ruleCategories = {
  tax: text('payroll:rule.category.tax', 'Tax'),
  social: text('payroll:rule.category.social', 'Social security'),
  pay: text('payroll:rule.category.pay', 'Minimum wage'),
  time: text('payroll:rule.category.time', 'Working time'),
  leave: text('payroll:rule.category.leave', 'Leave'),
  other: text('payroll:deduction.kind.other', 'Other'),
}
