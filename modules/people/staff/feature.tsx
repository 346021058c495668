import { UserPlus, Users } from 'lucide-react'
import { employeeAddress, ownHrAddress } from '~/shared/people/employee'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/hr/employees', screen: () => import('./StaffScreen').then((file) => file.StaffScreen) },
    { path: '/hr/employees/:id', screen: () => import('./EmployeeScreen').then((file) => file.EmployeeScreen) },
    { path: '/ops/hr/team/:id', screen: () => import('./HrRedirect').then((file) => file.HrRedirect) },
  ],
  navigation: [
    {
      section: 'operations',
      group: text('nav:people', 'People'),
      order: 200,
      href: '/hr/employees',
      isBasic: true,
      icon: Users,
      label: text('nav:employees', 'Employees'),
      keywords: text(
        'places:employees',
        'org chart organisation chart staff people directory contracts salaries departments',
      ),
      description: text('nav:employeesHint', 'Everybody who works here, with pay and contracts'),
      appId: 'hr',
      permission: 'hr',
      permissionLevel: 'manage',
      instead: ownHrAddress,
    },
  ],
  create: [
    {
      order: 110,
      label: text('nav:employee', 'Employee'),
      action: text('nav:newEmployee', 'New Employee'),
      icon: UserPlus,
      href: '/hr/employees?new',
      dialog: () => import('./NewEmployeeDialog').then((file) => file.NewEmployeeDialog),
      appId: 'hr',
      permission: 'hr',
      permissionLevel: 'manage',
    },
  ],
  records: [{ kind: 'employee', label: text('nav:employee', 'Employee'), icon: Users, href: employeeAddress }],
  parts: [
    {
      place: 'employee tabs',
      order: 10,
      part: () => import('./PayTab').then((file) => file.PayTab),
      tab: { id: 'pay', label: text('staff:pay.tab', 'Pay') },
      permission: 'hr',
      permissionLevel: 'manage',
    },
    {
      place: 'employee tabs',
      order: 20,
      part: () => import('./ContractsTab').then((file) => file.ContractsTab),
      tab: { id: 'contracts', label: text('staff:contract.tab', 'Contracts') },
      permission: 'hr',
      permissionLevel: 'manage',
    },
  ],
  log: { employee_created: text('staff:log.hired', 'Employee added') },
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  live: [
    {
      table: 'employees',
      lists: ['employees', 'employee-directory', 'org-chart', 'leave-people', 'my-employee-record', 'is-staff'],
    },
    { table: 'hr_audit_log', lists: ['hr-audit-log'] },
    { table: 'lifecycle_journeys', lists: ['lifecycle-journeys'] },
    { table: 'employee_contracts', lists: ['employee-contracts'] },
    { table: 'employee_compensation_history', lists: ['compensation-history'] },
  ],
  fields: {
    legal_name: text('staff:field.name', 'name'),
    job_title: text('staff:field.job', 'job title'),
    department: text('staff:field.department', 'department'),
    employment_status: text('staff:field.status', 'status'),
    employment_type: text('staff:field.type', 'kind of work'),
    arrangement_id: text('staff:field.terms', 'terms'),
    reports_to: text('staff:field.manager', 'manager'),
    salary_amount: text('staff:field.pay', 'pay'),
    salary_currency: text('staff:field.currency', 'currency of the pay'),
    salary_frequency: text('staff:field.frequency', 'period of the pay'),
    contracted_hours: text('staff:field.hours', 'hours a week'),
    max_weekly_hours: text('staff:field.mostHours', 'weekly maximum'),
    hours_enforcement: text('staff:field.enforcement', 'what happens beyond that'),
    overtime_eligible: text('staff:field.overtime', 'right to overtime'),
    billable_rate: text('staff:field.rate', 'billed rate'),
    time_tracking_enabled: text('staff:field.tracking', 'recording of hours'),
    time_tracking_billable_by_default: text('staff:field.billable', 'billable hours'),
    start_date: text('staff:field.start', 'start'),
    end_date: text('staff:field.end', 'end'),
    probation_end_date: text('staff:field.probation', 'end of the trial period'),
  },
})
