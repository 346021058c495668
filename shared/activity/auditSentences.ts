import { text, type Text } from '~/packages/core/text'

/** What was done: beside the kind of the record in a list, and as a sentence that begins with the person. */
type Act = { label?: Text; sentence?: Text }

/** By the end of an action, such as `file_renamed`. */
export const acts: Record<string, Required<Act>> = {
  created: {
    label: text('audit:did.created', '{{kind}} created'),
    sentence: text('audit:told.created', '<b>{{who}}</b> created “{{name}}”'),
  },
  updated: {
    label: text('audit:did.updated', '{{kind}} changed'),
    sentence: text('audit:told.updated', '<b>{{who}}</b> changed “{{name}}”'),
  },
  renamed: {
    label: text('audit:did.renamed', '{{kind}} renamed'),
    sentence: text('audit:told.renamed', '<b>{{who}}</b> renamed “{{name}}”'),
  },
  moved: {
    label: text('audit:did.moved', '{{kind}} moved'),
    sentence: text('audit:told.moved', '<b>{{who}}</b> moved “{{name}}”'),
  },
  replaced: {
    label: text('audit:did.replaced', '{{kind}} replaced'),
    sentence: text('audit:told.replaced', '<b>{{who}}</b> replaced the content of “{{name}}”'),
  },
  limited: {
    label: text('audit:did.limited', '{{kind}}: access changed'),
    sentence: text('audit:told.limited', '<b>{{who}}</b> changed what others may do with “{{name}}”'),
  },
  trashed: {
    label: text('audit:did.trashed', '{{kind}} moved to trash'),
    sentence: text('audit:told.trashed', '<b>{{who}}</b> moved “{{name}}” to trash'),
  },
  restored: {
    label: text('audit:did.restored', '{{kind}} restored'),
    sentence: text('audit:told.restored', '<b>{{who}}</b> restored “{{name}}”'),
  },
  deleted: {
    label: text('audit:did.deleted', '{{kind}} deleted'),
    sentence: text('audit:told.deleted', '<b>{{who}}</b> deleted “{{name}}”'),
  },
  status_changed: {
    label: text('audit:did.status', '{{kind}}: status changed'),
    sentence: text('audit:told.status', '<b>{{who}}</b> changed the status of “{{name}}”'),
  },
  stage_changed: {
    label: text('audit:did.stage', '{{kind}}: stage changed'),
    sentence: text('audit:told.stage', '<b>{{who}}</b> moved “{{name}}” to another stage'),
  },
  completed: {
    label: text('audit:did.completed', '{{kind}} completed'),
    sentence: text('audit:told.completed', '<b>{{who}}</b> completed “{{name}}”'),
  },
  published: {
    label: text('audit:did.published', '{{kind}} published'),
    sentence: text('audit:told.published', '<b>{{who}}</b> published “{{name}}”'),
  },
  withdrawn: {
    label: text('audit:did.withdrawn', '{{kind}} withdrawn'),
    sentence: text('audit:told.withdrawn', '<b>{{who}}</b> withdrew “{{name}}”'),
  },
  sent: {
    label: text('audit:did.sent', '{{kind}} sent'),
    sentence: text('audit:told.sent', '<b>{{who}}</b> sent “{{name}}”'),
  },
  paid: {
    label: text('audit:did.paid', '{{kind}} paid'),
    sentence: text('audit:told.paid', '<b>{{who}}</b> marked “{{name}}” as paid'),
  },
  approved: {
    label: text('audit:did.approved', '{{kind}} approved'),
    sentence: text('audit:told.approved', '<b>{{who}}</b> approved “{{name}}”'),
  },
  rejected: {
    label: text('audit:did.rejected', '{{kind}} rejected'),
    sentence: text('audit:told.rejected', '<b>{{who}}</b> rejected “{{name}}”'),
  },
  cancelled: {
    label: text('audit:did.cancelled', '{{kind}} cancelled'),
    sentence: text('audit:told.cancelled', '<b>{{who}}</b> cancelled “{{name}}”'),
  },
  downloaded: {
    label: text('audit:did.downloaded', '{{kind}} downloaded'),
    sentence: text('audit:told.downloaded', '<b>{{who}}</b> downloaded “{{name}}”'),
  },
  exported: {
    label: text('audit:did.exported', '{{kind}} exported'),
    sentence: text('audit:told.exported', '<b>{{who}}</b> saved “{{name}}” as a file'),
  },
  imported: {
    label: text('audit:did.imported', '{{kind}} imported'),
    sentence: text('audit:told.imported', '<b>{{who}}</b> made “{{name}}” from a file'),
  },
  opened: {
    label: text('audit:did.opened', '{{kind}} opened to everybody'),
    sentence: text('audit:told.opened', '<b>{{who}}</b> opened “{{name}}” to everybody'),
  },
  restricted: {
    label: text('audit:did.restricted', '{{kind}} restricted to groups'),
    sentence: text('audit:told.restricted', '<b>{{who}}</b> restricted “{{name}}” to groups'),
  },
}

/** What those who run the platform did to a workspace. */
export const platformActs: Record<string, Act> = {
  support_view_started: {
    label: text('audit:did.viewStarted', 'Support view began'),
    sentence: text('audit:told.viewStarted', '<b>{{who}}</b> began to look at this workspace'),
  },
  support_view_ended: {
    label: text('audit:did.viewEnded', 'Support view ended'),
    sentence: text('audit:told.viewEnded', '<b>{{who}}</b> stopped looking at this workspace'),
  },
  workspace_app_toggled: { label: text('audit:did.appsSwitched', 'Switched apps of a workspace') },
  workspace_suspended: { label: text('audit:did.suspended', 'Suspended a workspace') },
  workspace_reactivated: { label: text('audit:did.reactivated', 'Reactivated a workspace') },
  workspace_deleted: { label: text('audit:did.workspaceDeleted', 'Deleted a workspace') },
  workspace_owner_named: { label: text('audit:did.ownerNamed', 'Gave a workspace a new owner') },
  automations_paused: { label: text('audit:did.automationsPaused', 'Paused automations') },
  automations_resumed: { label: text('audit:did.automationsResumed', 'Resumed automations') },
}

/** Actions that read better in words of their own. */
export const ownActs: Record<string, Act> = {
  ...platformActs,
  'channel.archived': {
    label: text('audit:did.channelArchived', 'Channel archived'),
    sentence: text('audit:told.channelArchived', '<b>{{who}}</b> archived the channel “{{name}}”'),
  },
  'channel.unarchived': {
    label: text('audit:did.channelRestored', 'Channel restored'),
    sentence: text('audit:told.channelRestored', '<b>{{who}}</b> restored the channel “{{name}}”'),
  },
  'channel.deleted': {
    label: text('audit:did.channelDeleted', 'Channel deleted'),
    sentence: text('audit:told.channelDeleted', '<b>{{who}}</b> deleted the channel “{{name}}”'),
  },
  share_link_created: {
    label: text('audit:did.shared', 'Link created'),
    sentence: text('audit:told.shared', '<b>{{who}}</b> created a link to “{{name}}”'),
  },
  share_link_revoked: {
    label: text('audit:did.unshared', 'Link switched off'),
    sentence: text('audit:told.unshared', '<b>{{who}}</b> switched off a link to “{{name}}”'),
  },
  external_share_created: {
    label: text('audit:did.sharedOutside', 'Shared with somebody outside'),
    sentence: text('audit:told.sharedOutside', '<b>{{who}}</b> shared “{{name}}” with somebody outside'),
  },
  external_share_revoked: {
    label: text('audit:did.unsharedOutside', 'Share with somebody outside ended'),
    sentence: text('audit:told.unsharedOutside', '<b>{{who}}</b> ended the share of “{{name}}”'),
  },
  equity_grant_created: {
    sentence: text('audit:told.granted', '<b>{{who}}</b> issued a grant to {{name}}'),
  },
  equity_grant_paused: {
    sentence: text('audit:told.grantPaused', '<b>{{who}}</b> paused the grant of {{name}}'),
  },
  equity_grant_resumed: {
    sentence: text('audit:told.grantResumed', '<b>{{who}}</b> resumed the grant of {{name}}'),
  },
  equity_grant_cancelled: {
    sentence: text('audit:told.grantCancelled', '<b>{{who}}</b> cancelled the grant of {{name}}'),
  },
  equity_grant_terminated: {
    sentence: text('audit:told.grantEnded', '<b>{{who}}</b> ended the grant of {{name}}'),
  },
  employee_created: {
    sentence: text('audit:told.hired', '<b>{{who}}</b> added the employee {{name}}'),
  },
  stock_correction_created: {
    label: text('audit:did.stockCorrected', 'Stock corrected'),
    sentence: text('audit:told.stockCorrected', '<b>{{who}}</b> corrected the stock of “{{name}}”'),
  },
  membership_access_window_updated: {
    label: text('audit:did.accessEnd', 'Access end date set'),
    sentence: text('audit:told.updated', '<b>{{who}}</b> changed “{{name}}”'),
  },
  employee_terminated: {
    label: text('audit:did.employmentEnded', 'Employment ended'),
    sentence: text('audit:told.employmentEnded', '<b>{{who}}</b> ended the employment of {{name}}'),
  },
  employee_activated: {
    label: text('audit:did.employmentBegan', 'Employment began'),
    sentence: text('audit:told.employmentBegan', '<b>{{who}}</b> noted that {{name}} works here now'),
  },
  policy_acknowledged: {
    label: text('audit:did.policyRead', 'Policy confirmed'),
    sentence: text('audit:told.policyRead', '<b>{{name}}</b> confirmed a policy'),
  },
  policies_reset: {
    label: text('audit:did.policiesReset', 'Confirmed policies to be read again'),
    sentence: text('audit:told.policiesReset', '<b>{{who}}</b> asked {{name}} to confirm the policies again'),
  },
  onboarding_completed: {
    label: text('audit:did.onboarded', 'Onboarding finished'),
    sentence: text('audit:told.onboarded', '<b>{{name}}</b> finished their onboarding'),
  },
  contract_edited: {
    label: text('audit:did.contractEdited', 'Contract changed'),
    sentence: text('audit:told.contractEdited', '<b>{{who}}</b> changed the contract of {{name}}'),
  },
  contract_signed: {
    label: text('audit:did.contractSigned', 'Contract signed'),
    sentence: text('audit:told.contractSigned', 'The contract of {{name}} was signed'),
  },
  contract_declined: {
    label: text('audit:did.contractDeclined', 'Contract declined'),
    sentence: text('audit:told.contractDeclined', '{{name}} declined their contract'),
  },
  sign_in: {
    label: text('audit:did.signedIn', 'Signed in'),
    sentence: text('audit:told.signedIn', '<b>{{who}}</b> signed in'),
  },
  second_factor_added: {
    label: text('audit:did.factorAdded', 'Second factor added'),
    sentence: text('audit:told.factorAdded', '<b>{{who}}</b> added a second factor to their account'),
  },
  second_factor_removed: {
    label: text('audit:did.factorRemoved', 'Second factor removed'),
    sentence: text('audit:told.factorRemoved', 'A second factor was removed from the account of <b>{{who}}</b>'),
  },
}

/** Kinds of records that the search does not know. */
export const otherKinds: Record<string, Text> = {
  stock_location: text('audit:record.stock_location', 'Place in the stock'),
  price_list: text('audit:record.price_list', 'Price list'),
  listed_price: text('audit:record.listed_price', 'Price in a list'),
  stock_settings: text('audit:record.stock_settings', 'Stock settings'),
  recipe: text('audit:record.recipe', 'Recipe'),
  menu_item: text('audit:record.menu_item', 'Item of the shop'),
  till_role: text('audit:record.till_role', 'Role at the till'),
  till_person: text('audit:record.till_person', 'Person at the till'),
  asset_maintenance: text('audit:record.asset_maintenance', 'Maintenance'),
  bank_account: text('audit:record.bank_account', 'Bank account'),
  budget_scenario: text('audit:record.budget_scenario', 'Budget scenario'),
  budget: text('audit:record.budget', 'Budget'),
  ledger_account: text('audit:record.ledger_account', 'Ledger account'),
  commission_rules: text('audit:record.commission_rules', 'Commission rules'),
  credit_note: text('audit:record.credit_note', 'Credit note'),
  equity_check: text('audit:record.equity_check', 'Equity check'),
  equity_template: text('audit:record.equity_template', 'Share document template'),
  legal_entity: text('audit:record.legal_entity', 'Entity'),
  expense_category: text('audit:record.expense_category', 'Expense category'),
  expense: text('audit:record.expense', 'Expense'),
  approval_rules: text('audit:record.approval_rules', 'Approval rules'),
  finance_rules: text('audit:record.finance_rules', 'Finance settings'),
  intercompany_transaction: text('audit:record.intercompany_transaction', 'Transfer between entities'),
  commission: text('audit:record.commission', 'Commission'),
  journal_entry: text('audit:record.journal_entry', 'Journal entry'),
  payment_run: text('audit:record.payment_run', 'Payment run'),
  quote: text('audit:record.quote', 'Quote'),
  reconciliation_rule: text('audit:record.reconciliation_rule', 'Matching rule'),
  recurring_bill: text('audit:record.recurring_bill', 'Recurring bill'),
  recurring_invoice: text('audit:record.recurring_invoice', 'Recurring invoice'),
  revenue_schedule: text('audit:record.revenue_schedule', 'Revenue plan'),
  supplier_certificate: text('audit:record.supplier_certificate', 'Supplier certificate'),
  job_offer: text('audit:record.job_offer', 'Job offer'),
  candidate: text('audit:record.candidate', 'Candidate'),
  employees_bulk: text('audit:record.employees_bulk', 'Employees'),
  pay_band: text('audit:record.pay_band', 'Pay band'),
  policy: text('audit:record.policy', 'Policy'),
  contractor_invoice: text('audit:record.contractor_invoice', 'Contractor invoice'),
  deduction: text('audit:record.deduction', 'Deduction'),
  employee_goal: text('audit:record.employee_goal', 'Goal'),
  employment_terms: text('audit:record.employment_terms', 'Employment terms'),
  job_posting: text('audit:record.job_posting', 'Job posting'),
  leave_allowance: text('audit:record.leave_allowance', 'Leave allowance'),
  leave_policy: text('audit:record.leave_policy', 'Leave rule'),
  onboarding_plan: text('audit:record.onboarding_plan', 'Onboarding plan'),
  overtime_rule: text('audit:record.overtime_rule', 'Overtime rule'),
  pay_correction: text('audit:record.pay_correction', 'Pay correction'),
  variable_pay: text('audit:record.variable_pay', 'Variable pay'),
  pay_run: text('audit:record.pay_run', 'Pay run'),
  payroll_rule: text('audit:record.payroll_rule', 'Payroll rule'),
  tax_jurisdiction: text('audit:record.tax_jurisdiction', 'Tax table'),
  tax_table: text('audit:record.tax_table', 'Tax settings'),
  safety_action: text('audit:record.safety_action', 'Safety action'),
  incident: text('audit:record.incident', 'Incident'),
  inspection: text('audit:record.inspection', 'Inspection'),
  site: text('audit:record.site', 'Site'),
  course: text('audit:record.course', 'Course'),
  public_holiday: text('audit:record.public_holiday', 'Public holiday'),
  pension_fund: text('audit:record.pension_fund', 'Pension fund'),
  pension_registration: text('audit:record.pension_registration', 'Pension registration'),
  certificate: text('audit:record.certificate', 'Certificate'),
  roster_assignment: text('audit:record.roster_assignment', 'Shift of a person'),
  shift: text('audit:record.shift', 'Shift'),
  convertible: text('audit:record.convertible', 'Convertible'),
  equity_grant: text('audit:record.equity_grant', 'Grant'),
  equity_plan: text('audit:record.equity_plan', 'Equity plan'),
  financing_round: text('audit:record.financing_round', 'Financing round'),
  fixed_asset: text('audit:record.fixed_asset', 'Equipment'),
  share_certificate: text('audit:record.share_certificate', 'Share certificate'),
  share_class: text('audit:record.share_class', 'Share class'),
  share_sale: text('audit:record.share_sale', 'Share sale'),
  stakeholder: text('audit:record.stakeholder', 'Stakeholder'),
  valuation: text('audit:record.valuation', 'Valuation'),
  supplier: text('audit:record.supplier', 'Supplier'),
  contract: text('audit:record.contract', 'Contract'),
  item: text('audit:record.item', 'Stock item'),
  work_order: text('audit:record.work_order', 'Work order'),
  purchase_order: text('audit:record.purchase_order', 'Purchase order'),
  sales_order: text('audit:record.sales_order', 'Sales order'),
  request: text('audit:record.request', 'Request'),
  collection: text('audit:record.collection', 'Collection'),
  portal: text('audit:record.portal', 'Portal'),
  sales_portal: text('audit:record.shop', 'Shop'),
}
