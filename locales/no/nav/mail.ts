export default {
  mail: 'E-post',
  newMail: 'Ny e-post',
  departments: 'E-post for avdelinger',
  departmentsWords: 'e-post domene dns spf dkim dmarc søppelpost svindel vedlegg',
}
