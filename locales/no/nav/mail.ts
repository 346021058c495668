export default {
  mail: 'E-post',
  newMail: 'Ny e-post',
  signatures: 'E-postsignaturer',
  signaturesDesc: 'Det som står under e-posten din, og det firmaet legger til',
  signaturesWords: 'e-post bunntekst ansvar mal',
  departments: 'E-post for avdelinger',
  departmentsWords: 'e-post domene dns spf dkim dmarc søppelpost svindel vedlegg',
  mailAdmin: 'E-postadministrasjon',
  mailAdminDesc: 'Postkasser, grupper, flere adresser og domener for bedriften',
  mailAdminWords: 'postkasse kvote alias gruppe distribusjonsliste domene dns logg digitalt kort mal',
}
