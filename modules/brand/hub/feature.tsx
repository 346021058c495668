import { SwatchBook } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/brand/hub', screen: () => import('./BrandHubScreen').then((file) => file.BrandHubScreen) }],
  navigation: [
    {
      section: 'brand',
      order: 40,
      href: '/brand/hub',
      isBasic: true,
      icon: SwatchBook,
      label: text('nav:brandHub', 'Brand hub'),
      keywords: text(
        'places:brandHub',
        'brand colours colors logo fonts typefaces guidelines brand kit tone of voice style guide',
      ),
      appId: 'brand-studio',
      permission: 'assets',
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  live: [
    { table: 'brand_hub_assets', lists: ['dam-brand-assets', 'dam-all-assets', 'brand-colors'] },
    { table: 'brand_hub_folders', lists: ['dam-brand-folders', 'dam-brand-assets'] },
    { table: 'brand_folder_visibility_groups', lists: ['dam-brand-folders', 'dam-brand-assets'] },
    { table: 'brand_kits', lists: ['brand-kits', 'brand-colors', 'brand-fonts'] },
    { table: 'brand_kit_visibility_groups', lists: ['brand-kits', 'brand-colors', 'brand-fonts'] },
    { table: 'brand_kit_asset_refs', lists: ['brand-kits', 'brand-colors'] },
    { table: 'workspace_fonts', lists: ['brand-fonts', 'dam-brand-assets'] },
    { table: 'font_families', lists: ['font-families', 'brand-fonts'] },
    { table: 'brand_hub_placeholders', lists: ['workspace-placeholders', 'filled-places'] },
    { table: 'personal_assets', lists: ['dam-personal-assets'], isPersonal: true },
  ],
})
