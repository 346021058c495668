export default {
  hr: 'HR',
  payroll: 'Lønn',
  myHr: 'Min HR',
  employee: 'Ansatt',
  employees: 'Ansatte',
  leave: 'Fravær',
  newEmployee: 'Ny ansatt',
  people: 'Ansatte',
  recruitment: 'Rekruttering',
  safety: 'HMS',
}
