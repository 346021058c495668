import { expect, it } from 'vitest'
import { normalizeFields } from '~/packages/core/forms/contactForm'
import { senderOf } from './senderOf'

it.each([
  [{ 'Your name': 'Ingrid Solberg' }, 'Ingrid Solberg'],
  [{ 'Last name': 'Solberg', 'First name': 'Ingrid' }, 'Ingrid Solberg'],
  [{ Firmenname: 'Nordhem', Vorname: 'Ingrid', Nachname: 'Solberg' }, 'Ingrid Solberg'],
  [{ Nombre: 'Inés', Apellidos: 'Soler Vidal' }, 'Inés Soler Vidal'],
  [{ 'Nom de l’entreprise': 'Nordhem', Nom: 'Solaire', Prénom: 'Inès' }, 'Inès Solaire'],
  [{ 'Nom de famille': 'Solaire', Prénom: 'Inès' }, 'Inès Solaire'],
  [{ 'Nazwa firmy': 'Nordhem', 'Imię i nazwisko': 'Iga Sowa' }, 'Iga Sowa'],
  [{ 'Adı soyadı': 'Işıl Soysal' }, 'Işıl Soysal'],
  [{ 会社名: '北家', お名前: '山田 花子' }, '山田 花子'],
  [{ 'Имя и фамилия': 'Инга Соколова' }, 'Инга Соколова'],
  [{ 'First visit?': 'Yes', Message: 'Hello' }, undefined],
])('knows who has filled in %o', (answers, name) => {
  const fields = normalizeFields(Object.keys(answers).map((label, place) => ({ id: `f${place}`, type: 'text', label })))
  const values = Object.fromEntries(Object.values(answers).map((answer, place) => [`f${place}`, answer]))
  expect(senderOf(fields, values).name).toBe(name)
})
