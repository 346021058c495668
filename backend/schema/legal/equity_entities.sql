-- Our own legal entities: every entity_id means one of these.
create table if not exists equity_entities (
  id uuid primary key default gen_random_uuid(),
  entity_name text not null,
  legal_name text,
  entity_type text,
  jurisdiction text,
  tax_id text,
  registration_number text,
  currency text,
  email text,
  phone text,
  website text,
  website_url text generated always as (website) stored,
  country text generated always as (address ->> 'country') stored,
  logo_url text,
  brand_kit_id uuid,
  authorized_shares numeric,
  par_value numeric,
  is_primary boolean default false,
  is_active boolean default true,
  incorporation_date date,
  address jsonb,
  metadata jsonb
);
call workspace_table('equity_entities', 'members', 'finance');
call reference('equity_entities', 'brand_kit_id', 'brand_kits');
call second_name('company_entities', 'equity_entities');
call once('equity_entities: one primary', $$
  update equity_entities e set is_primary = false where is_primary and exists (
    select from equity_entities o where o.workspace_id = e.workspace_id and o.is_primary and (o.created_at, o.id) < (e.created_at, e.id))
$$);
create unique index if not exists equity_entities_primary on equity_entities (workspace_id) where is_primary;

/* The first company of a workspace is its primary one. When that one goes, the oldest of the others takes its place. */
create or replace function keep_primary_company() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if tg_op = 'INSERT' then
    perform pg_advisory_xact_lock(hashtext('primary company'), hashtext(new.workspace_id::text));
    new.is_primary := not exists (select from equity_entities where workspace_id = new.workspace_id and is_primary and id <> new.id);
    return new;
  end if;
  update equity_entities set is_primary = true where id = (
    select id from equity_entities where workspace_id = old.workspace_id order by created_at, id limit 1);
  return null;
end $$;
create or replace trigger keep_primary_company before insert on equity_entities for each row execute function keep_primary_company();
create or replace trigger pass_on_primary_company after delete on equity_entities for each row
  when (old.is_primary) execute function keep_primary_company();

-- What stands before the numbers of all papers of a further company: BN for BN-INV-00001.
alter table equity_entities add column if not exists number_letters text check (number_letters ~ '^[A-Z0-9]{1,6}$');
create unique index if not exists equity_entities_letters on equity_entities (workspace_id, number_letters);

/* Letters that no other company has, from a name: the first ones of its words, or the first and the last one of a single word. */
create or replace function internal.letters_of(workspace uuid, name text) returns text language sql stable set search_path = public as $$
  with words as (
    select word, place from regexp_split_to_table(
      translate(upper(btrim(internal.bare_words(name))), 'ÅÄÆÁÀÖØÓÜÚÉÈÍÇÑ', 'AAAAAOOOUUEEICN'), '[^A-Z0-9]+')
      with ordinality split (word, place) where word <> ''
  ), proposed as (
    select coalesce(case count(*) when 1 then left(max(word), 1) || case when length(max(word)) > 1 then right(max(word), 1) else '' end
      else left(string_agg(left(word, 1), '' order by place), 4) end, 'C') as letters from words
  )
  select letters || case n when 1 then '' else n::text end from proposed, generate_series(1, 99) n
  where not exists (select from equity_entities e where e.workspace_id = workspace and e.number_letters = letters || case n when 1 then '' else n::text end)
  order by n limit 1
$$;

create or replace function take_number_letters() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if not exists (select from equity_entities where id = new.id) then new.number_letters := internal.letters_of(new.workspace_id, new.entity_name); end if;
  return new;
end $$;
-- Once it is known whether it is the first one.
create or replace trigger take_number_letters before insert on equity_entities
  for each row when (new.number_letters is null and not new.is_primary) execute function take_number_letters();
call once('equity_entities: letters', $once$do $letters$
declare company equity_entities;
begin
  for company in select * from equity_entities where not is_primary and number_letters is null order by created_at, id loop
    update equity_entities set number_letters = internal.letters_of(company.workspace_id, company.entity_name) where id = company.id;
  end loop;
end $letters$$once$);

-- In which a company keeps its books, from its first entry on.
alter table equity_entities add column if not exists books_currency text;
call kept('equity_entities', '{books_currency}', also_new => true);

/* All companies together have the currency of the primary one. Books in which something is posted keep theirs. */
create or replace function sync_base_currency(workspace uuid, currency text) returns void language plpgsql as $$
declare
  has_postings boolean := false;
begin
  update workspaces set settings = merged_settings(settings, jsonb_build_object('document_defaults', jsonb_build_object('default_currency', currency)))
  where id = workspace and settings -> 'document_defaults' ->> 'default_currency' is distinct from currency;
  if to_regclass('journal_entries') is not null then
    execute 'select exists (select from journal_entries where workspace_id = $1)' into has_postings using workspace;
  end if;
  if has_postings and exists (select from currencies where workspace_id = workspace and is_base_currency) then return; end if;
  update currencies set is_base_currency = false where workspace_id = workspace and is_base_currency and code <> currency;
  insert into currencies (workspace_id, code, name, symbol, is_base_currency, is_active)
  values (workspace, currency, currency, currency, true, true)
  on conflict (workspace_id, code) do update set is_base_currency = true, is_active = true where not currencies.is_base_currency;
end $$;

create or replace function follow_primary_currency() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform sync_base_currency(new.workspace_id, new.currency);
  return null;
end $$;
create or replace trigger follow_primary_currency after insert or update of currency, is_primary on equity_entities
  for each row when (new.is_primary and new.currency ~ '^[A-Z]{3}$') execute function follow_primary_currency();

/* A company, by the names that the settings of a workspace have for it. */
create or replace function company_details(company equity_entities) returns jsonb language sql immutable as $$
  select jsonb_build_object('legal_name', coalesce(company.legal_name, company.entity_name),
    'registration_number', company.registration_number, 'vat_number', company.tax_id,
    'email', company.email, 'phone', company.phone, 'website', company.website,
    'address_line1', nullif(company.address ->> 'street', ''), 'postal_code', nullif(company.address ->> 'postal_code', ''),
    'city', nullif(company.address ->> 'city', ''), 'state', nullif(company.address ->> 'state', ''),
    'country', nullif(company.address ->> 'country', ''), 'jurisdiction', nullif(company.jurisdiction, ''),
    'legal_form', nullif(company.metadata ->> 'printed_form', ''))
$$;

/* What the papers of a workspace say of it follows each change of its primary company. */
create or replace function follow_primary_details() returns trigger language plpgsql security definer set search_path = public as $$
declare
  former jsonb := '{}';
  changed jsonb;
begin
  if tg_op = 'UPDATE' and old.is_primary then former := company_details(old); end if;
  select jsonb_object_agg(key, value) into changed from jsonb_each(company_details(new))
  where value is distinct from coalesce(former -> key, 'null');
  if changed is not null then
    update workspaces set settings = merged_settings(settings, jsonb_build_object('company_details', changed)
      || case when changed ? 'jurisdiction' then jsonb_build_object('legal_jurisdiction', changed -> 'jurisdiction') else '{}' end)
    where id = new.workspace_id;
  end if;
  return null;
end $$;
create or replace trigger follow_primary_details after insert or update on equity_entities
  for each row when (new.is_primary) execute function follow_primary_details();
call once('equity_entities: jurisdiction in the settings', $$
  update workspaces w set settings = merged_settings(settings, jsonb_build_object('legal_jurisdiction', e.jurisdiction,
    'company_details', jsonb_build_object('jurisdiction', e.jurisdiction)))
  from equity_entities e where e.workspace_id = w.id and e.is_primary and e.jurisdiction <> ''
$$);

/* Who changes the details in the settings means the company, too: what it said alike changes there, for designs and all else that follows it. */
create or replace function change_primary_details() returns trigger language plpgsql security definer set search_path = public as $$
declare
  former jsonb := coalesce(old.settings -> 'company_details', '{}');
  changed jsonb;
  place jsonb;
begin
  select jsonb_object_agg(case key when 'vat_number' then 'tax_id' else key end, value),
    jsonb_object_agg(case key when 'address_line1' then 'street' else key end, value)
      filter (where key in ('address_line1', 'postal_code', 'city', 'state', 'country'))
  into changed, place
  from equity_entities e, jsonb_each(new.settings -> 'company_details')
  where e.workspace_id = new.id and e.is_primary and coalesce(value #>> '{}', '') <> coalesce(former ->> key, '')
    and coalesce(company_details(e) ->> key, '') = coalesce(former ->> key, '');
  if changed is null then return null; end if;
  update equity_entities e set (legal_name, registration_number, tax_id, email, phone, website, jurisdiction) = (
      select legal_name, registration_number, tax_id, email, phone, website, jurisdiction from jsonb_populate_record(e, changed)),
    address = coalesce(address, '{}') || coalesce(place, '{}')
  where workspace_id = new.id and is_primary;
  return null;
end $$;
create or replace trigger change_primary_details after update of settings on workspaces for each row
  when (jsonb_typeof(new.settings -> 'company_details') = 'object'
    and new.settings -> 'company_details' is distinct from old.settings -> 'company_details')
  execute function change_primary_details();

/* A company that is called like its workspace gets the new name, too, as it stands on payslips. */
create or replace function rename_primary_company() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update equity_entities set entity_name = new.name where workspace_id = new.id and is_primary and entity_name = old.name;
  return null;
end $$;
create or replace trigger rename_primary_company after update on workspaces for each row
  when (new.name <> old.name) execute function rename_primary_company();

-- What was typed there first did not reach the company once.
call once('equity_entities: first details of the settings', $$
  update equity_entities e set registration_number = coalesce(nullif(e.registration_number, ''), d ->> 'registration_number'),
    tax_id = coalesce(nullif(e.tax_id, ''), d ->> 'vat_number'), email = coalesce(nullif(e.email, ''), d ->> 'email'),
    phone = coalesce(nullif(e.phone, ''), d ->> 'phone'), website = coalesce(nullif(e.website, ''), d ->> 'website'),
    address = case when coalesce(e.address ->> 'street', '') = '' and coalesce(e.address ->> 'city', '') = ''
      then coalesce(e.address, '{}') || jsonb_strip_nulls(jsonb_build_object('street', d ->> 'address_line1', 'postal_code', d ->> 'postal_code',
        'city', d ->> 'city', 'state', d ->> 'state', 'country', coalesce(nullif(e.address ->> 'country', ''), d ->> 'country')))
      else e.address end
  from workspaces w, lateral (select w.settings -> 'company_details') details (d)
  where w.id = e.workspace_id and e.is_primary and jsonb_typeof(d) = 'object'
$$);

/* The company in whose name a workspace acts where nobody has chosen one. Without any it is made from what is known. */
create or replace function primary_company(workspace uuid) returns uuid language plpgsql security definer set search_path = public as $$
declare company uuid;
begin
  if not is_backend() and workspace not in (select my_workspaces('finance', 'contribute')
    union select my_workspaces('sales', 'contribute') union select my_workspaces('hr', 'contribute')) then return null; end if;
  select id into company from equity_entities where workspace_id = workspace and is_primary;
  if company is null then
    -- Of several first records at once only one makes it.
    perform pg_advisory_xact_lock(hashtextextended('primary company ' || workspace, 0));
    select id into company from equity_entities where workspace_id = workspace and is_primary;
  end if;
  if company is null then
    insert into equity_entities (workspace_id, entity_name, legal_name, currency, website, email, phone, registration_number, tax_id, address, metadata)
    select id, name, details ->> 'legal_name', coalesce(settings -> 'document_defaults' ->> 'default_currency', 'USD'),
      details ->> 'website', details ->> 'email', details ->> 'phone', details ->> 'registration_number', details ->> 'vat_number',
      jsonb_strip_nulls(jsonb_build_object('street', details ->> 'address_line1', 'postal_code', details ->> 'postal_code',
        'city', details ->> 'city', 'state', details ->> 'state', 'country', coalesce(details ->> 'country', country_code))),
      jsonb_strip_nulls(jsonb_build_object('document_defaults', jsonb_build_object(
        'default_tax_rate', settings -> 'document_defaults' -> 'default_tax_rate', 'taxes', settings -> 'document_defaults' -> 'taxes')))
    from workspaces, lateral (select settings -> 'company_details') known (details)
    where id = workspace
    returning id into company;
  end if;
  return company;
end $$;

create or replace trigger number_drafts after update of metadata on equity_entities for each row
  when (new.metadata #> '{document_defaults,taxes}' is distinct from old.metadata #> '{document_defaults,taxes}') execute function number_drafts();

/* Gives a record without a company the primary one. */
create or replace function take_primary_company() returns trigger language plpgsql as $$
begin
  new.entity_id := primary_company(new.workspace_id);
  return new;
end $$;

call setup_step('company', $$exists (select from equity_entities where workspace_id = $1 and is_primary
  and address ->> 'street' <> '' and coalesce(registration_number, tax_id, '') <> '')$$);

/* What names a record and would go with it, or keeps it from being deleted: the rows of each table, also of those that the
   asking person does not see. */
create or replace function internal.dependencies_of(target regclass, record uuid) returns table (relation text, row_count bigint)
language plpgsql stable set search_path = public as $$
declare link record;
begin
  for link in
    select c.conrelid::regclass::text as name, string_agg(format('%I = $1', a.attname), ' or ') as names_it
    from pg_constraint c join pg_attribute a on a.attrelid = c.conrelid and a.attnum = c.conkey[1]
    where c.contype = 'f' and c.confrelid = target and c.confdeltype <> 'n'
    group by 1 order by 1
  loop
    relation := link.name;
    execute format('select count(*) from %s where %s', link.name, link.names_it) into row_count using record;
    if row_count > 0 then return next; end if;
  end loop;
end $$;

create or replace function company_dependencies(p_company_id uuid) returns table (relation text, row_count bigint)
language plpgsql stable security definer set search_path = public as $$
begin
  if not exists (select from equity_entities where id = p_company_id and workspace_id in (select my_workspaces('finance', 'view'))) then
    raise exception 'You may not see what belongs to this company' using errcode = '42501';
  end if;
  return query select * from internal.dependencies_of('equity_entities', p_company_id);
end $$;

/* Stores a company together with its shares and their holders: all of it, or nothing. One that exists is changed only as
   it was read, by `updated_at`; otherwise the answer is null. Repeated, it changes nothing. The cap table follows from the ledger. */
create or replace function apply_company_setup(p_workspace_id uuid, p_entity jsonb, p_plan jsonb default '{}') returns uuid
language plpgsql security definer set search_path = public as $$
declare
  given equity_entities := jsonb_populate_record(null::equity_entities, p_entity);
  class jsonb;
  person jsonb;
  holding jsonb;
  held_class equity_share_classes;
  holder equity_stakeholders;
begin
  if not is_backend() and p_workspace_id not in (select my_workspaces('finance', 'contribute')) then
    raise exception 'You may not change the companies of this workspace' using errcode = '42501';
  end if;
  if exists (select from jsonb_each(p_plan) where value not in ('null', '[]')) then perform internal.require_register(p_workspace_id); end if;
  if p_entity ->> 'updated_at' is null then
    insert into equity_entities (id, workspace_id, entity_name, legal_name, entity_type, jurisdiction, tax_id, registration_number,
      currency, website, logo_url, brand_kit_id, authorized_shares, par_value, incorporation_date, address, metadata)
    values (given.id, p_workspace_id, given.entity_name, given.legal_name, given.entity_type, given.jurisdiction, given.tax_id,
      given.registration_number, given.currency, given.website, given.logo_url, given.brand_kit_id, given.authorized_shares,
      given.par_value, given.incorporation_date, given.address, given.metadata)
    on conflict (id) do nothing;
  else
    update equity_entities set entity_name = given.entity_name, legal_name = given.legal_name, entity_type = given.entity_type,
      jurisdiction = given.jurisdiction, tax_id = given.tax_id, registration_number = given.registration_number,
      currency = given.currency, website = given.website, logo_url = given.logo_url, brand_kit_id = given.brand_kit_id,
      authorized_shares = given.authorized_shares, par_value = given.par_value, incorporation_date = given.incorporation_date,
      address = given.address, metadata = coalesce(metadata, '{}') || coalesce(given.metadata, '{}')
    where id = given.id and workspace_id = p_workspace_id and updated_at = given.updated_at;
    if not found then return null; end if;
  end if;
  for class in select jsonb_array_elements(coalesce(p_plan -> 'shareClasses', '[]') || coalesce(nullif(p_plan -> 'pool', 'null'), '[]')) loop
    insert into equity_share_classes (id, workspace_id, entity_id, class_name, class_type, authorized_shares, price_per_share)
    values ((class ->> 'id')::uuid, p_workspace_id, given.id, class ->> 'class_name', class ->> 'class_type',
      (class ->> 'authorized_shares')::numeric, (class ->> 'price_per_share')::numeric)
    on conflict (id) do nothing;
  end loop;
  for person in select jsonb_array_elements(coalesce(p_plan -> 'stakeholders', '[]')) loop
    insert into equity_stakeholders (id, workspace_id, entity_id, name, email, linked_user_id, stakeholder_type, relationship_status, address, metadata)
    values ((person ->> 'id')::uuid, p_workspace_id, given.id, person ->> 'name', person ->> 'email', (person ->> 'userId')::uuid,
      person ->> 'stakeholder_type', 'active', jsonb_strip_nulls(jsonb_build_object('street', person ->> 'addressText')),
      jsonb_strip_nulls(jsonb_build_object('nationality', person ->> 'nationality', 'is_officer', person -> 'isOfficer')))
    on conflict (id) do nothing;
  end loop;
  for holding in select jsonb_array_elements(coalesce(p_plan -> 'holdings', '[]')) loop
    select * into strict held_class from equity_share_classes where entity_id = given.id and id = (
      select (one ->> 'id')::uuid from jsonb_array_elements(p_plan -> 'shareClasses') one where one ->> 'key' = holding ->> 'shareClassKey');
    select * into strict holder from equity_stakeholders where entity_id = given.id and id = (holding ->> 'stakeholderId')::uuid;
    insert into equity_transactions (id, workspace_id, entity_id, transaction_type, transaction_date, to_stakeholder_id,
      share_class_id, shares, price_per_share, total_consideration)
    values ((holding ->> 'id')::uuid, p_workspace_id, given.id, 'issuance', least(given.incorporation_date, internal.register_day(p_workspace_id)),
      holder.id, held_class.id, (holding ->> 'shares')::numeric, (holding ->> 'pricePerShare')::numeric,
      (holding ->> 'shares')::numeric * (holding ->> 'pricePerShare')::numeric)
    on conflict (id) do nothing;
  end loop;
  return given.id;
end $$;

call recorded('equity_entities', 'legal_entity', 'entity_name', log => 'settings');

/* By what customers know whose paper they read: another company than the first one has its own name, logo and color, as on the paper. */
create or replace function internal.seller_signs(w workspaces, company uuid) returns jsonb language sql stable as $$
  select internal.workspace_signs(w) || coalesce((
    select jsonb_strip_nulls(jsonb_build_object('name', e.entity_name, 'color', nullif(kit ->> 'primary_color', '')))
      || case when logo is null then '{}' else jsonb_build_object('brand_logo_url', case when logo ~ '^(https?:|data:|/)' then logo
        -- Uploaded for this company alone.
        else '/storage/v1/object/public/logos/' || logo end, 'dark_logo_url', null, 'brand_favicon_url', null, 'favicon_url', null) end
    from equity_entities e
    cross join lateral (select case when e.brand_kit_id is not null then e.metadata -> 'brand_branding' end as kit) k
    cross join lateral (select coalesce(nullif(kit ->> 'logo_url', ''), nullif(e.logo_url, '')) as logo) l
    where e.id = company and e.is_primary is not true), '{}')
$$;
