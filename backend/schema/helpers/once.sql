-- Changes to rows that are there already, such as the values of a new column. Each is made once in a database, however often its
-- file runs. One that is wanted again gets another name:
--   call once('invoices: company', $$update invoices set entity_id = primary_company(workspace_id) where entity_id is null$$);
create schema if not exists internal;
create table if not exists internal.made_once (name text primary key, made_at timestamptz not null default now());

create or replace procedure once(name text, statements text) language plpgsql as $$
begin
  insert into internal.made_once values (name) on conflict on constraint made_once_pkey do nothing;
  if found then execute statements; end if;
end $$;

/* The version before this table made these again at each start that brought new helpers. A database that it has prepared, known by
   the mark of its helpers, has them behind it; any other gets them now. */
do $$ begin
  if to_regclass('internal.schema_files') is null then return; end if;
  insert into internal.made_once
  select change from unnest('{
    user_sessions: older sessions, brand_asset_uses: templates, brand_asset_uses: files of the library, brand_hub_placeholders: keys,
    brand_kits: one default, portals: status and settings, workspace_fonts: each once, mail_calendar_events: invitations,
    chat_channels: private names, conversations: general channels, workspace_design_projects: refused sharing,
    workspace_design_projects: types, workspace_design_projects: folders, workspace_template_categories: slugs,
    workspace_template_collections: slugs, workspace_document_projects: files, asset_versions: first versions,
    assets: day of deletion, invoice_sources: proposals, invoices: payments, invoices: company, hub_booking_types: addresses,
    cap_table_entries: one line for each holding, equity_entities: one primary, equity_stakeholders: company,
    inkvalor_agreement_instances: older envelopes, mail_mailboxes: room, hub_ad_platform_accounts: sign-ins,
    hub_marketing_consents: older contacts, meeting_passcodes: out of the settings, time_entries: one timer, epos_staff: stock,
    epos_venues: addresses, erp_inventory_items: counted products, shown_files: older pages
  }'::text[]) change join internal.schema_files f on f.name like '%/' || split_part(change, ':', 1) || '.sql'
  where exists (select from internal.schema_files
    where name = 'helpers' and hash = 'c4be5f64d95e65d6da03e1379d5004fea578407e34192374c217ec6190a8af24')
  on conflict do nothing;
end $$;
