/*
 * Declares what payroll adds to the app: its routes, a part for the employee's pay, a navigation
 * entry, words for the log, help, and the lists that belong to each table. Screens, the part and
 * the help are given as functions around a dynamic import, so their code is loaded when it is
 * asked for and not along with this declaration.
 */
import { Wallet } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

/**
 * The path with `:id` would also fit the fixed ones, such as /ops/payroll/tax, and stands after
 * them. A matcher that goes by order would otherwise take `tax` for the id of a pay run.
 */
export default feature({
  routes: [
    { path: '/ops/payroll', screen: () => import('./runs/PayRunsScreen').then((file) => file.PayRunsScreen) },
    {
      path: '/ops/payroll/deductions',
      // The import gives the whole module, so `then` picks the named export from it. Renaming a
      // screen means changing its name here as well.
      screen: () => import('./deductions/PayDeductionsScreen').then((file) => file.PayDeductionsScreen),
    },
    { path: '/ops/payroll/super', screen: () => import('./super/SuperScreen').then((file) => file.SuperScreen) },
    {
      path: '/ops/payroll/contractors',
      screen: () => import('./contractors/ContractorsScreen').then((file) => file.ContractorsScreen),
    },
    {
      path: '/ops/payroll/compliance',
      screen: () => import('./compliance/ComplianceScreen').then((file) => file.ComplianceScreen),
    },
    { path: '/ops/payroll/tax', screen: () => import('./tax/TaxTablesScreen').then((file) => file.TaxTablesScreen) },
    { path: '/ops/payroll/:id', screen: () => import('./run/PayRunScreen').then((file) => file.PayRunScreen) },
    {
      path: '/ops/member/payslips',
      // A person's own payslips lie outside /ops/payroll, and the navigation entry below does not
      // lead to them.
      screen: () => import('./own/OwnPayslipsScreen').then((file) => file.OwnPayslipsScreen),
    },
  ],
  parts: [
    {
      place: 'employee pay',
      order: 10,
      // The app, permission and level that follow are the same as those of the navigation entry.
      // Change them together if both are to stay open to the same people.
      part: () => import('./person/PaySettings').then((file) => file.PaySettings),
      appId: 'payroll',
      permission: 'hr',
      permissionLevel: 'manage',
    },
  ],
  navigation: [
    {
      section: 'operations',
      group: text('nav:people', 'People'),
      order: 260,
      href: '/ops/payroll',
      icon: Wallet,
      label: text('nav:payroll', 'Payroll'),
      keywords: text('places:payroll', 'payslips pay run salaries wages pension'),
      description: text('nav:payrollHint', 'What everybody gets, and when it is paid'),
      appId: 'payroll',
      permission: 'hr',
      permissionLevel: 'manage',
    },
  ],
  log: {
    pay_run_created: text('payroll:log.created', 'Pay run created'),
    pay_run_updated: text('payroll:log.updated', 'Pay run changed'),
    pay_run_approved: text('payroll:log.approved', 'Pay run approved'),
    pay_run_completed: text('payroll:log.paid', 'Pay run paid'),
    pay_run_deleted: text('payroll:log.deleted', 'Pay run deleted'),
    payroll_calculation_completed: text('payroll:log.calculated', 'Pay run calculated'),
    payslip_generated: text('payroll:log.payslips', 'Payslips written'),
    payslip_sent: text('payroll:log.sent', 'Payslip sent'),
    contractor_invoice_created: text('payroll:log.invoice', 'Contractor invoice recorded'),
    contractor_invoice_submitted: text('payroll:log.invoiceReopened', 'Contractor invoice reopened'),
    contractor_invoice_approved: text('payroll:log.invoiceApproved', 'Contractor invoice approved'),
    contractor_invoice_rejected: text('payroll:log.invoiceRejected', 'Contractor invoice rejected'),
    contractor_invoice_paid: text('payroll:log.invoicePaid', 'Contractor invoice paid'),
    employee_deduction_created: text('payroll:log.deduction', 'Deduction added'),
  },
  // In `live`, which follows, the lists are names that also begin query keys, such as
  // `employee_deductions` and `payslips`. A query whose key begins otherwise is not covered by
  // them, so renaming a key calls for a change here too. One table can concern several lists:
  // `pay_runs` names `payslips` as well as itself.
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  live: [
    {
      table: 'pay_runs',
      lists: ['pay_runs', 'payslips', 'ops-overview', 'payroll-audit-trail', 'invoice_commissions'],
    },
    { table: 'payslips', lists: ['payslips'] },
    { table: 'pay_run_variable_pay', lists: ['pay_run_variable_pay'] },
    { table: 'stp_filings', lists: ['stp_filings'] },
    { table: 'super_accruals', lists: ['super_accruals', 'super_remittance_batches'] },
    { table: 'super_remittance_batches', lists: ['super_remittance_batches'] },
    { table: 'contractor_invoices', lists: ['contractor_invoices'] },
    { table: 'payroll_compliance_rules', lists: ['payroll_compliance_rules'] },
    { table: 'employee_deductions', lists: ['employee_deductions'] },
    { table: 'payroll_tax_jurisdictions', lists: ['payroll_tax_jurisdictions'] },
    { table: 'payroll_tax_settings', lists: ['payroll_tax_settings'] },
    { table: 'super_funds', lists: ['super_funds', 'super_accruals'] },
  ],
})
