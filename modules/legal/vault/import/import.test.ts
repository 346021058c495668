import { expect, it } from 'vitest'
import { guessColumnFields, importLastPassCsv, importMappedCsv, isLastPassHeader } from './importPasswords'
import { parseCsv } from './parseCsv'
import { planImport } from './planImport'

it.each([
  ['a,"b,""c""\r\nd"\r\ne', [['a', 'b,"c"\nd'], ['e']]],
  ['\uFEFFname, =kiln \n\n , \rx"y,"z', [['name', ' =kiln '], ['xy,z']]],
  ['"a\rb",""', [['a\rb', '']]],
  ['', []],
  [
    'name;url;password\r\n"Kiln; old";kiln.example;a,b,c',
    [
      ['name', 'url', 'password'],
      ['Kiln; old', 'kiln.example', 'a,b,c'],
    ],
  ],
])('reads %j cell by cell', (text, rows) => {
  expect(parseCsv(text)).toEqual(rows)
})

const header = 'url,username,password,totp,extra,name,grouping,fav'

it('takes over logins and notes from an export, with their folders and favourites', () => {
  const portal = 'https://havn.example/in,orders, pass word ,,,Havn portal,Sales\\Suppliers,1'
  const rows = [header, portal, 'http://sn,,,,Alarm 4711,Alarm,,0', ',kari,secret,,,,,', portal, 'shop.example,,,,,,,']
  const { items, skippedRows, duplicateKeys } = importLastPassCsv(rows.join('\n'))
  const login = {
    name: 'Havn portal',
    itemType: 'login',
    collectionName: 'Sales / Suppliers',
    favorite: true,
    payload: { url: 'https://havn.example/in', username: 'orders', password: ' pass word ' },
  }
  expect(items).toEqual([
    login,
    { name: 'Alarm', itemType: 'note', collectionName: '', favorite: false, payload: { notes: 'Alarm 4711' } },
    login,
    expect.objectContaining({ name: 'shop.example' }),
  ])
  expect(skippedRows).toEqual([3])
  expect(duplicateKeys).toHaveLength(1)
  expect(isLastPassHeader(header.split(','))).toBe(true)
  expect(() => importLastPassCsv('name,password\na,b')).toThrow('Not a LastPass CSV export: missing url/name columns')
})

it('guesses what the columns of any other file hold, and takes them as they are mapped', () => {
  const headers = ['Login_URI', 'Email', 'Password', 'One-time code (TOTP)', 'Folder', 'Account', 'Colour']
  const fields = guessColumnFields(headers)
  expect(fields).toEqual(['url', 'username', 'password', 'totp', 'collection', 'name', 'ignore'])
  const rows = [headers.join(), 'https://a.example/x,kari, p ,,Studio,,red', ',kari,,,,,', ',,p,,,,', ',,,,,Kiln,']
  const { items, skippedRows } = importMappedCsv(rows.join('\n'), fields)
  expect(items).toMatchObject([
    { name: 'a.example', collectionName: 'Studio', payload: { password: ' p ' }, itemType: 'login' },
    { name: 'kari', itemType: 'login' },
    { name: 'Kiln', itemType: 'note', payload: {} },
  ])
  expect(skippedRows).toEqual([3])
})

it('puts folders into the collections that have their names, and makes one for each of the others', () => {
  const known = { name: 'sales', wrapped_key: 'mine', may_manage: true, eph_public_key: '', iv: '', key_version: 1 }
  const collections = [
    { ...known, id: 'sales', item_count: 0 },
    { ...known, id: 'closed', name: 'Bank', wrapped_key: '', item_count: 0 },
  ]
  const itemIn = (collectionName: string) => ({
    name: 'Portal',
    itemType: 'login' as const,
    collectionName,
    favorite: true,
    payload: {},
  })
  const parts = planImport(['Sales', 'Bank', '', 'bank'].map(itemIn), collections, 'Imported')
  expect(parts).toMatchObject([
    { collectionId: 'sales', isNew: false, items: [{ isFavorite: true }] },
    { name: 'Bank', isNew: true, items: [{}, {}] },
    { name: 'Imported', isNew: true, items: [{}] },
  ])
  expect(new Set(parts.map(({ collectionId }) => collectionId)).size).toBe(3)
})
