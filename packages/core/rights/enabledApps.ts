type AppRow = { app_id: string; enabled: boolean | null }

/** The apps that are switched on in a workspace. One that never chose has them all. */
export function enabledApps(rows: AppRow[]): { apps: Set<string>; isAllAppsIncluded: boolean } {
  const on = rows.filter((row) => row.enabled !== false).map((row) => row.app_id.toLowerCase())
  return { apps: new Set(on), isAllAppsIncluded: rows.length === 0 }
}
