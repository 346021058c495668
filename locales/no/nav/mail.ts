export default {
  mail: 'E-post',
  newMail: 'Ny e-post',
  signatures: 'E-postsignaturer',
  signaturesDesc: 'Signaturer for alle, og linjer som står i all e-post',
  signaturesWords: 'e-post bunntekst ansvar mal',
  departments: 'E-post for avdelinger',
  departmentsWords: 'e-post domene dns spf dkim dmarc søppelpost svindel vedlegg',
}
