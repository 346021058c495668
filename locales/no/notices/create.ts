export default {
  designShared: '{{name}} delte «{{title}}» med deg',
  designComment: '{{name}} kommenterte {{title}}',
  designApproved: '{{name}} godkjente {{title}}',
  designChanges: '{{name}} ba om endringer i {{title}}',
  shortPostRecord: '🎬 På tide å spille inn!',
  shortPostPost: '📤 Klar til å legge ut?',
  shortPostRecordText: 'Husk å spille inn: «{{headline}}»',
  shortPostPostText: 'Innholdet ditt er klart til å deles: «{{headline}}»',
  shortPostPlan: 'Vekstplanen din for denne uken er klar',
  shortPostPlanText: 'Se hva som bringer deg videre frem til torsdag',
  shortPostSent: '{{name}} ber deg dele et innlegg',
}
