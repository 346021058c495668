/*
 * Loads the logins, profiles, workspace and memberships of the sample company from a single team
 * list. Ids are made by sampleId from a person's full name, so a profile and a membership point at
 * their user without any lookup. Renaming someone here therefore breaks the other samples that
 * build the same id from the old name.
 */
import { halden, sample, sampleId, type SampleRow } from '~/backend/server/samples/sample'

type Person = [name: string, job: string, role: string]

const team: Person[] = [
  ['Maya Okafor', 'Founder', 'owner'],
  ['Jonas Lind', 'Sales', 'editor'],
  ['Priya Raman', 'Sales and marketing', 'editor'],
  ['Samir Haddad', 'Operations', 'admin'],
  ['Aiko Maeda', 'Glazes', 'editor'],
  ['Elin Berg', 'Accounts', 'billing_admin'],
  ['Leila Hassan', 'People', 'hr_admin'],
  ['Oskar Nyman', 'Shop', 'editor'],
  ['Nadia Rossi', 'Support', 'editor'],
  ['Freya Holm', 'Photos', 'editor'],
  ['Marco Conti', 'Warehouse', 'editor'],
  ['Bilal Khan', 'Kilns', 'editor'],
  ['Tomas Novak', 'Kilns', 'editor'],
  ['Ida Solheim', 'Apprentice', 'viewer'],
]

/**
 * Takes only the first name, so 'Maya Okafor' becomes maya before the @. Two people with the same
 * first name would get the same address.
 */
const address = (name: string) => `${name.split(' ')[0]?.toLowerCase()}@halden.example`

function profile([name, job]: Person): SampleRow {
  const [first, last] = name.split(' ')
  return {
    user_id: sampleId(name),
    email: address(name),
    display_name: name,
    first_name: first,
    last_name: last,
    job_title: job,
    timezone: 'Europe/Oslo',
  }
}

export default sample({
  rows: (start) => ({
    'auth.users': team.map(([name]) => ({
      id: sampleId(name),
      email: address(name),
      encrypted_password: start.passwordHash,
      email_confirmed_at: start.at(-30, '09:00'),
    })),
    profiles: team.map(profile),
    workspaces: [{ id: halden, name: 'Halden Ceramics', slug: 'halden' }],
    memberships: team.map(([name, , role]) => ({
      id: sampleId(`${name} at Halden Ceramics`),
      workspace_id: halden,
      user_id: sampleId(name),
      role,
    })),
  }),
})
