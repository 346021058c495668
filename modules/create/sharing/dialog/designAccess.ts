/** Who comes in by the links of a design, and what they may do there. */
export type DesignAccessSettings = {
  whoCanAccess: 'invited' | 'anyone'
  /** A viewer also comments, reacts and decides; a reader looks. */
  defaultRole: 'viewer' | 'reader'
  discoverableViaSearch: boolean
  viewersCanExport: boolean
}

export const defaultAccess: DesignAccessSettings = {
  whoCanAccess: 'invited',
  defaultRole: 'viewer',
  discoverableViaSearch: false,
  viewersCanExport: false,
}

export type AccessRow = {
  who_can_access: string | null
  default_role: string | null
  discoverable_via_search: boolean | null
  viewers_can_export: boolean | null
}

/** A design without a row has the defaults. */
export const accessOf = (row: AccessRow | null): DesignAccessSettings =>
  row
    ? {
        whoCanAccess: row.who_can_access === 'anyone' ? 'anyone' : 'invited',
        defaultRole: row.default_role === 'reader' ? 'reader' : 'viewer',
        discoverableViaSearch: row.discoverable_via_search === true,
        viewersCanExport: row.viewers_can_export === true,
      }
    : defaultAccess
