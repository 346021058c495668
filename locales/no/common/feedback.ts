export default {
  feedbackImagePasted: 'Bildet fra utklippstavlen er lagt ved',
  feedbackImagesPasted: '{{count}} bilder fra utklippstavlen er lagt ved',
  feedbackSubjectRequired: 'Skriv et emne før du sender.',
  feedbackDescriptionRequired: 'Skriv en beskrivelse før du sender.',
}
