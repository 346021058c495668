export default {
  'A name and a workspace are needed': 'Det trengs et navn og et arbeidsområde',
  'This is no Word file (.docx)': 'Dette er ikke en Word-fil (.docx)',
}
