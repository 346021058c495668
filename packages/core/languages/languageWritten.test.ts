import { expect, it } from 'vitest'
import { languageWritten } from './languageWritten'

// The foot of a mail follows these words, so even a line or two have to tell.
it.each([
  ['fr', 'Merci d’être venu. Comment était la soirée ? Répondez simplement à cet e-mail.'],
  ['fr', 'Quel dommage, vous n’étiez pas là. Voici les photos.'],
  ['it', 'Grazie di essere venuti. Come è stata la serata? Rispondete a questa e-mail.'],
  ['es', 'Gracias por venir. ¿Cómo fue la noche? Responda a este correo.'],
  ['pt', 'Obrigado por ter vindo. Como foi a noite? Responda a este e-mail.'],
  ['de', 'Danke, dass Sie da waren. Wie war der Abend? Antworten Sie auf diese E-Mail.'],
  ['nl', 'Bedankt voor uw komst. Hoe was de avond? Antwoord op deze e-mail.'],
  ['no', 'Takk for at du kom. Hvordan var kvelden? Svar på denne e-posten.'],
  ['da', 'Tak fordi du kom. Hvordan var aftenen? Svar på denne e-mail.'],
  ['sv', 'Tack för att du kom. Hur var kvällen? Svara på det här mejlet.'],
  ['en', 'Thank you for coming. How was the evening? Just answer this e-mail.'],
])('knows %s by a few words: %s', (language, text) => expect(languageWritten(text)).toBe(language))
