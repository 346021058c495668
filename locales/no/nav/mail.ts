export default {
  mail: 'E-post',
  newMail: 'Ny e-post',
  signatures: 'E-postsignaturer',
  signaturesDesc: 'Det som står under e-posten din, og det firmaet legger til',
  signaturesWords: 'e-post bunntekst ansvar mal',
  departments: 'E-post for avdelinger',
  departmentsWords: 'e-post domene dns spf dkim dmarc søppelpost svindel vedlegg',
}
