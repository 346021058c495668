export default {
  'mailAssistant.title': 'La en assistent forberede e-posten din',
  'mailAssistant.answer': `**Assistent** står blant mappene i hver postkasse, og er av til du slår den på.

- Trykk **Gå gjennom innboksen min** og jobb videre: du får beskjed når forslagene er der
- Endre et svar før du sender det. Ingenting går ut på egen hånd
- Det som ble arkivert eller notert hos en kunde, kan angres i to uker`,
  'mailAssistant.open': 'Åpne assistenten',
}
