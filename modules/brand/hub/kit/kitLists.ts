/** The queries that show something of a kit, also in the editors. */
export const kitLists = ['brand-kits', 'brand-colors', 'brand-fonts', 'dam-brand-assets']
