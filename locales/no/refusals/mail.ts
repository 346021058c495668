export default {
  'A file is missing. Attach it again': 'En fil mangler. Legg den ved på nytt',
  'Attachment is unavailable': 'Vedlegget er ikke tilgjengelig',
  'Enter a domain such as company.example': 'Skriv et domene, for eksempel company.example',
  'Mailboxes need a domain that this workspace has verified':
    'Postkasser trenger et domene som dette arbeidsområdet har bekreftet',
  'Only administrators manage the mail of a workspace':
    'Bare administratorer kan endre e-postoppsettet til et arbeidsområde',
  'Only workspace admins can create mailboxes for others.': 'Bare administratorer kan opprette postkasser for andre.',
  'Only workspace admins can create shared mailboxes.': 'Bare administratorer kan opprette delte postkasser.',
  'Only workspace admins can create this mailbox.': 'Bare administratorer kan opprette denne postkassen.',
  'The DNS does not answer. Try again in a few minutes.': 'DNS svarer ikke. Prøv igjen om noen minutter.',
  'The owner of a mailbox has to be a member of the workspace':
    'Eieren av en postkasse må være medlem av arbeidsområdet',
  'This domain is gone': 'Domenet finnes ikke lenger',
  'A mail goes to at most 100 addresses': 'En e-post går til høyst 100 adresser',
  'This draft is not there': 'Utkastet finnes ikke',
  'This email was sent already, from another window': 'Denne e-posten er allerede sendt, fra et annet vindu',
  'You may not delete this mailbox': 'Du kan ikke slette denne postkassen',
  'You may not write from this mailbox': 'Du kan ikke skrive fra denne postkassen',
  'You may not write mail from this record': 'Du kan ikke skrive e-post fra denne oppføringen',
  '{{a}} already exists.': '{{a}} finnes allerede.',
  '{{a}} is here already': '{{a}} er her allerede',
  'This message is not there': 'Denne meldingen finnes ikke',
}
