import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/brand/hub/history', screen: () => import('./HistoryScreen').then((file) => file.HistoryScreen) }],
  log: {
    brand_asset_created: text('brand:log.assetCreated', 'Brand asset created'),
    brand_asset_updated: text('brand:log.assetUpdated', 'Brand asset updated'),
    brand_asset_moved: text('brand:log.assetMoved', 'Brand asset moved'),
    brand_asset_deleted: text('brand:log.assetDeleted', 'Brand asset deleted'),
    brand_folder_created: text('brand:log.folderCreated', 'Brand folder created'),
    brand_folder_updated: text('brand:log.folderUpdated', 'Brand folder updated'),
    brand_folder_moved: text('brand:log.folderMoved', 'Brand folder moved'),
    brand_folder_deleted: text('brand:log.folderDeleted', 'Brand folder deleted'),
    brand_folder_opened: text('brand:log.folderOpened', 'Brand folder opened to everybody'),
    brand_folder_restricted: text('brand:log.folderRestricted', 'Brand folder restricted to groups'),
    brand_kit_created: text('brand:log.kitCreated', 'Brand kit created'),
    brand_kit_updated: text('brand:log.kitUpdated', 'Brand kit updated'),
    brand_kit_deleted: text('brand:log.kitDeleted', 'Brand kit deleted'),
    brand_kit_opened: text('brand:log.kitOpened', 'Brand kit opened to everybody'),
    brand_kit_restricted: text('brand:log.kitRestricted', 'Brand kit restricted to groups'),
    font_family_created: text('brand:log.fontCreated', 'Font created'),
    font_family_updated: text('brand:log.fontUpdated', 'Font updated'),
    font_family_deleted: text('brand:log.fontDeleted', 'Font deleted'),
    template_created: text('brand:log.templateCreated', 'Template created'),
    template_updated: text('brand:log.templateUpdated', 'Template updated'),
    template_moved: text('brand:log.templateMoved', 'Template moved'),
    template_deleted: text('brand:log.templateDeleted', 'Template deleted'),
    template_published: text('brand:log.templatePublished', 'Template published'),
    template_withdrawn: text('brand:log.templateWithdrawn', 'Template withdrawn'),
  },
  live: [
    { table: 'brand_hub_audit_log', lists: ['brand-history'] },
    { table: 'assets', lists: ['brand-history'] },
    { table: 'share_links', lists: ['brand-history'] },
    { table: 'portals', lists: ['brand-history'] },
  ],
})
