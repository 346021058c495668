import type { Row, Sql } from '~/backend/server/database/database'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'
import { samplePassphrase } from '~/backend/server/samples/samplePassphrase'
import { encryptItem, type ItemPayload } from '~/packages/core/vault/itemSecrets'
import { createUserVaultKeys, newCollectionKey, wrapCollectionKey } from '~/packages/core/vault/vaultKeys'

type Login = ItemPayload & {
  name: string
  /** How many days ago the password was chosen. */
  age?: number
  isFavorite?: boolean
  /** Its contents can't be read, as after a fault of a disk. */
  isDamaged?: boolean
}

const login = (name: string, url: string, username: string, password: string, more: Partial<Login> = {}): Login => ({
  name,
  url: `https://${url}`,
  username,
  password,
  ...more,
})

const hotels = 'Vessel-order-2291'

const collections: { name: string; people: string[]; logins: Login[] }[] = [
  {
    name: 'Studio',
    people: ['Maya Okafor', 'Samir Haddad'],
    logins: [
      login('Clay supplier', 'clay.example', 'studio@halden.example', 'Gq7-stoneware-Lm2'),
      login('Electricity', 'grid.example', 'halden-ceramics', 'wT9!amber-current-4'),
      login('Glaze library', 'glazes.example', 'aiko@halden.example', 'celadon1'),
      login('Kiln controller', 'kiln.example', 'admin', 'P4-cone-ten-reduction'),
      login('Material safety sheets', 'sheets.example', 'studio@halden.example', 'uR3.silica.Handling'),
      login('Parcel labels', 'parcels.example', 'halden-ceramics', 'Zx8-fragile-thisWay'),
      login('Studio calendar of the house', 'house.example', 'halden', 'mB6/freight-lift-Nine'),
      login('Waste collection', 'waste.example', 'studio@halden.example', 'Hk2+slip-bucket-Day'),
      { name: 'Alarm of the kiln hall', notes: 'Code 4711, then the green key within thirty seconds.' },
    ],
  },
  {
    name: 'Sales tools',
    people: ['Maya Okafor', 'Jonas Lind', 'Samir Haddad'],
    logins: [
      login('Fair booking', 'fair.example', 'jonas@halden.example', 'Ow5-hall-seven-Corner'),
      login('Havn supplier portal', 'havn.example', 'orders@halden.example', 'Tr4-vessel-glaze', {
        totp: 'otpauth://totp/Havn:orders?secret=MZXW6YTBOI2GC3TEN5WGC3TT&issuer=Havn',
        notes: 'Orders close on Thursdays at noon.',
        isFavorite: true,
      }),
      login('Hotel Marés, purchasing', 'mares.example', 'halden-ceramics', hotels),
      login('Lindqvist Hotels, orders', 'lindqvist.example', 'halden-ceramics', hotels),
      login('Mailing labels', 'labels.example', 'shop@halden.example', 'labels'),
      login('Nordhem Living, suppliers', 'nordhem.example', 'halden-ceramics', hotels),
      login('Photo library', 'photos.example', 'freya@halden.example', 'Ys3-daylight-North-Wall', { age: 620 }),
      login('Trade directory', 'directory.example', 'jonas@halden.example', 'Vd9-listing-Ceramics', {
        isDamaged: true,
      }),
    ],
  },
  {
    name: 'Bank and tax',
    people: ['Maya Okafor'],
    logins: [
      login('Business bank', 'bank.example', 'maya.okafor', 'Jf7-harbour-Ledger-31', {
        totp: 'NB2W45DFOIZA4YLSMJXXK4Q',
      }),
      login('Company register', 'register.example', 'maya.okafor', 'Eb4-founded-Spring'),
      login('Customs', 'customs.example', 'halden-ceramics', 'Qp8-tariff-sixty-Nine'),
      login('Insurance', 'insurance.example', 'maya@halden.example', 'Cn2-breakage-Cover'),
      login('Pension fund', 'pension.example', 'halden-ceramics', 'Xr6-later-years-Kept'),
      login('Tax office', 'tax.example', 'maya.okafor', 'Ki5-quarter-return-Due'),
      { name: 'Number of the safe', notes: 'Left 18, right 42, left 7.' },
    ],
  },
]

const insert = (sql: Sql, table: string, rows: Row[]) => {
  const columns = Object.keys(rows[0] ?? {}).join()
  return sql.query(
    `insert into ${table} (${columns}) select ${columns} from jsonb_populate_recordset(null::${table}, $1::text::jsonb)`,
    [JSON.stringify(rows)],
  )
}

async function itemRow(key: CryptoKey, collectionId: string, one: Login, start: SampleStart): Promise<Row> {
  const { name, age = 90, isFavorite = false, isDamaged = false, ...payload } = one
  const id = sampleId(`Login ${name}`)
  const place = { workspaceId: halden, collectionId, id: isDamaged ? halden : id }
  return {
    ...(await encryptItem(key, place, payload)),
    id,
    name,
    workspace_id: halden,
    collection_id: collectionId,
    item_type: payload.password ? 'login' : 'note',
    is_favorite: isFavorite,
    password_updated_at: payload.password ? start.at(-age, '10:00') : null,
    created_by: sampleId('Maya Okafor'),
  }
}

const uses: [name: string, action: string, day: number, clock: string][] = [
  ['Jonas Lind', 'copied', 0, '08:52'],
  ['Maya Okafor', 'opened', -2, '14:10'],
  ['Samir Haddad', 'copied', -6, '11:35'],
]

export default sample({
  // Keys are made anew for each copy, by the same code as in the page.
  async afterwards(sql, start) {
    const publicKeys = new Map<string, { publicKey: string; fingerprint: string }>()
    for (const name of ['Maya Okafor', 'Jonas Lind', 'Samir Haddad']) {
      const { publicKey, privateKeyEnc, kdf, fingerprint } = await createUserVaultKeys(samplePassphrase)
      publicKeys.set(name, { publicKey, fingerprint })
      const keys = { public_key: publicKey, private_key_enc: privateKeyEnc, kdf, fingerprint }
      await insert(sql, 'vault_user_keys', [{ ...keys, workspace_id: halden, user_id: sampleId(name) }])
    }
    for (const { name, people, logins } of collections) {
      const id = sampleId(`Vault ${name}`)
      const key = await newCollectionKey()
      await insert(sql, 'vault_collections', [{ id, name, workspace_id: halden, created_by: sampleId('Maya Okafor') }])
      for (const person of people) {
        const { publicKey = '', fingerprint } = publicKeys.get(person) ?? {}
        const { wrappedKey, ephPublicKey, iv } = await wrapCollectionKey(key, publicKey)
        const wrapped = { wrapped_key: wrappedKey, eph_public_key: ephPublicKey, iv, fingerprint }
        const level = person === people[0] ? 'manage' : 'use'
        await insert(sql, 'vault_collection_keys', [
          { ...wrapped, level, collection_id: id, workspace_id: halden, user_id: sampleId(person) },
        ])
      }
      const rows = await Promise.all(logins.map((one) => itemRow(key, id, one, start)))
      await insert(sql, 'vault_items', rows)
    }
    const log = uses.map(([person, action, day, clock]) => ({
      action,
      details: action === 'copied' ? { field: 'password' } : {},
      workspace_id: halden,
      actor_id: sampleId(person),
      collection_id: sampleId('Vault Sales tools'),
      item_id: sampleId('Login Havn supplier portal'),
      created_at: start.at(day, clock),
    }))
    await insert(sql, 'vault_audit_log', log)
  },
})
