export type MinimumRole = 'editor' | 'admin' | 'owner'
