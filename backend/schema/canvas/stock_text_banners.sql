-- Ready-made blocks of texts, shapes and pictures, which the platform offers to everyone.
create table if not exists stock_text_banners (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  content jsonb not null,
  width numeric not null,
  height numeric not null,
  tags text[] not null default '{}',
  is_active boolean not null default true,
  sort_order int not null default 0
);
call platform_table('stock_text_banners', 'everyone', log => 'template');
-- Their pictures come with the product.
call shows_files('stock_text_banners');
