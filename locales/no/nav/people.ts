export default {
  hr: 'HR',
  payroll: 'Lønn',
  myHr: 'Min HR',
}
