export default {
  'A name and a workspace are needed': 'Det trengs et navn og et arbeidsområde',
  'This is not a Word file (.docx)': 'Dette er ikke en Word-fil (.docx)',
  'Only those who may change this document can do this': 'Bare de som kan endre dokumentet, kan gjøre dette',
  'Only its author can keep this document among personal files':
    'Bare forfatteren kan ha dokumentet blant personlige filer',
}
