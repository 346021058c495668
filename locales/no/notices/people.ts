export default {
  certificateEnds: 'Et sertifikat utløper snart',
  certificateEndsOn: 'Sertifikatet ditt «{{name}}» utløper {{date}}.',
  policiesWait: '{{number}} retningslinjer må godtas',
  policiesWaitFor:
    'Du har {{number}} retningslinjer å lese og godta innen 15 dager etter at du begynte. Du finner dem under Dokumenter.',
  policyWaits: 'En retningslinje venter på deg',
  policyWaitsUntil: 'Les «{{name}}» og godta den innen {{date}}.',
  contractEnds: 'En avtale går snart ut',
  contractEndsOn: 'Avtalen til {{name}} går ut {{date}}.',
  inspectionDue: 'En inspeksjon skal gjøres',
  inspectionDueText: 'Utfør «{{name}}».',
  leaveWaits: 'Fravær venter på svar',
  leaveWaitsFrom: '{{name}} har søkt om fravær fra {{date}}.',
}
