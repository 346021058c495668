create table if not exists chart_of_accounts (
  id uuid primary key default gen_random_uuid(),
  code text not null,
  name text not null,
  account_type text not null check (account_type in ('asset', 'liability', 'equity', 'revenue', 'expense', 'direct_cost')),
  balance_type text not null check (balance_type in ('debit', 'credit')),
  is_active boolean not null default true,
  parent_id uuid,
  tax_rate text,
  -- What postings use the account for, such as "bank": so it can be renamed.
  role text
);
call workspace_table('chart_of_accounts', 'finance');
call recorded('chart_of_accounts', 'ledger_account');
call reference('chart_of_accounts', 'parent_id', 'chart_of_accounts');
create unique index if not exists chart_of_accounts_code on chart_of_accounts (workspace_id, code);
create unique index if not exists chart_of_accounts_role on chart_of_accounts (workspace_id, role);

create or replace function keep_account() returns trigger language plpgsql as $$
declare above uuid := case when tg_op <> 'DELETE' then new.parent_id end;
begin
  if tg_op <> 'INSERT' and old.role is not null and exists (select from workspaces where id = old.workspace_id)
    and (tg_op = 'DELETE' or not new.is_active or new.role is distinct from old.role or new.account_type <> old.account_type) then
    raise exception 'Postings need this account' using errcode = '23514';
  end if;
  while above is not null loop
    if above = new.id then raise exception 'An account cannot stand below itself' using errcode = '23514'; end if;
    select parent_id into above from chart_of_accounts where id = above;
  end loop;
  return case when tg_op = 'DELETE' then old else new end;
end $$;
create or replace trigger keep_account before insert or update or delete on chart_of_accounts for each row execute function keep_account();

drop function if exists internal.regional_chart(text);
drop function if exists internal.regional_chart(text, boolean);
/* The accounts with which books begin, in the words of a region. Lines are code|name|type|parent|role; a "-" before the type turns the normal
   side, a "+" marks costs that usually bear tax, and behind a "/" stands the Norwegian name. Costs of sales have "Cost" or "Varekost" in their
   names, by which statements find them. */
create or replace function internal.regional_chart(region text, is_norwegian boolean)
returns table (code text, name text, account_type text, parent text, role text, balance_type text, tax_rate text) language sql immutable as $$
  with words as (
    select case region when 'AU' then 'GST' when 'SG' then 'GST' when 'GB' then 'VAT' when 'US' then 'Sales tax' else 'Tax' end as tax,
      case region when 'AU' then 'Superannuation' when 'SG' then 'CPF' when 'US' then 'Retirement plan' else 'Pension' end as pension,
      case region when 'AU' then 'PAYG withholding' when 'GB' then 'PAYE and National Insurance' else 'Payroll tax' end as payroll
  ), lines as (
    select regexp_split_to_table(case when region = 'NO' then
'1200|Machines and equipment/Maskiner og utstyr|asset||equipment
1209|Depreciation of equipment/Avskrivninger på utstyr|-asset|1200|accumulated_depreciation
1400|Stock/Varelager|asset||inventory
1500|Trade debtors/Kundefordringer|asset||receivable
1560|Owed by own companies/Fordringer på egne selskaper|asset||intercompany
1570|Loans to staff/Lån til ansatte|asset||staff_loans
1700|Prepaid costs/Forskuddsbetalte kostnader|asset||prepayments
1900|Cash/Kontanter|asset||cash
1910|Card and till money on its way/Kort- og kassepenger underveis|asset||till_money
1920|Main account/Driftskonto|asset||bank
2000|Share capital/Aksjekapital|equity||share_capital
2050|Retained earnings/Opptjent egenkapital|equity||retained_earnings
2220|Bank loans/Banklån|liability||loans
2400|Trade creditors/Leverandørgjeld|liability||payable
2500|Company tax owed/Betalbar skatt|liability||income_tax
2600|Tax withheld from pay/Skattetrekk|liability||payroll_tax
2700|Sales tax on sales/Utgående merverdiavgift|liability||tax_collected
2710|Sales tax on purchases/Inngående merverdiavgift|-liability|2700|tax_paid
2770|Employer tax owed/Skyldig arbeidsgiveravgift|liability||employer_tax
2780|Pension owed/Skyldig pensjon|liability||pension
2900|Advance payments from customers/Forskudd fra kunder|liability||deferred_revenue
2930|Pay owed/Skyldig lønn|liability||wages_payable
3000|Sales/Salgsinntekter|revenue||sales
3900|Other income/Andre inntekter|revenue||other_income
4000|Cost of goods sold/Varekostnad|expense||cost_of_sales
4060|Cost of freight/Varekostnad, frakt|expense||
5000|Salaries/Lønn|expense||wages
5400|Employer tax/Arbeidsgiveravgift|expense||employer_tax_expense
5420|Pension/Pensjon|expense||pension_expense
6010|Depreciation/Avskrivninger|expense||depreciation
6300|Rent/Husleie|expense||
6340|Power and heating/Strøm og oppvarming|expense||
6540|Tools and small equipment/Verktøy og småutstyr|+expense||
6700|Accounting and advice/Regnskap og rådgivning|+expense||
6800|Office and marketing/Kontor og markedsføring|+expense||expense
6900|Phone and internet/Telefon og internett|+expense||
7140|Travel/Reiser|expense||
7500|Insurance/Forsikring|expense||
7770|Bank and card fees/Bank- og kortgebyrer|expense||bank_fees
7780|Cash differences/Kassedifferanser|expense||cash_differences
7790|Rounding/Øreavrunding|expense||rounding
8050|Interest earned/Renteinntekter|revenue||
8150|Interest paid/Rentekostnader|expense||
8160|Exchange differences/Valutadifferanser|expense||exchange_differences
8300|Company tax/Skattekostnad|expense||income_tax_expense'
    else
'1000|Business bank account|asset||bank
1050|Cash|asset||cash
1060|Card and till money on its way|asset||till_money
1100|Accounts receivable|asset||receivable
1150|Owed by own companies|asset||intercompany
1170|Loans to staff|asset||staff_loans
1200|Stock|asset||inventory
1300|Prepaid expenses|asset||prepayments
1500|Equipment|asset||equipment
1510|Accumulated depreciation|-asset|1500|accumulated_depreciation
2000|Accounts payable|liability||payable
2100|{tax} collected|liability||tax_collected
2110|{tax} paid|-liability|2100|tax_paid
2200|Wages payable|liability||wages_payable
2210|{payroll}|liability||payroll_tax
2220|{pension} payable|liability||pension
2300|Income tax payable|liability||income_tax
2400|Deferred revenue|liability||deferred_revenue
2500|Loans|liability||loans
3000|Share capital|equity||share_capital
3200|Retained earnings|equity||retained_earnings
4000|Sales|revenue||sales
4500|Other income|revenue||other_income
4600|Interest earned|revenue||
5000|Cost of goods sold|expense||cost_of_sales
5100|Cost of freight|expense||
6000|Wages and salaries|expense||wages
6010|{pension}|expense||pension_expense
6100|Rent|expense||
6110|Power and water|expense||
6200|Office expenses|+expense||expense
6210|Software|+expense||
6220|Phone and internet|+expense||
6300|Marketing|+expense||
6400|Travel|expense||
6500|Insurance|expense||
6600|Accounting and legal fees|+expense||
6700|Bank fees|expense||bank_fees
6710|Interest paid|expense||
6720|Exchange differences|expense||exchange_differences
6800|Depreciation|expense||depreciation
6900|Income tax|expense||income_tax_expense
6980|Cash differences|expense||cash_differences
6990|Rounding|expense||rounding'
    end, '\n') as line
  ), parts as (
    select string_to_array(replace(replace(replace(line, '{tax}', tax), '{pension}', pension), '{payroll}', payroll), '|') as part
    from lines, words
  )
  select part[1], split_part(part[2], '/', case when is_norwegian and part[2] like '%/%' then 2 else 1 end),
    ltrim(part[3], '-+'), nullif(part[4], ''), nullif(part[5], ''),
    case when (ltrim(part[3], '-+') in ('asset', 'expense', 'direct_cost')) <> (part[3] like '-%') then 'debit' else 'credit' end,
    -- The usual tax, as `taxTemplates` calls it.
    case when part[5] = 'sales' or part[3] like '+%' then
      case region when 'AU' then 'GST' when 'SG' then 'SR' when 'NO' then 'H' when 'US' then null else 'S' end end
  from parts
$$;

/* Whether the owner reads Norwegian. */
create or replace function internal.speaks_norwegian(workspace uuid) returns boolean
language sql stable security definer set search_path = public as $$
  select exists (select from memberships m join profiles p using (user_id)
    where m.workspace_id = workspace and m.role = 'owner' and is_live(m) and p.locale ~* '^n[obn]\M')
$$;

/* The names of the accounts in the language of the owner. Charts with numbers of their own have most accounts of the others, by their role or name. */
create or replace function internal.account_names(workspace uuid, region text) returns table (code text, name text)
language sql stable security definer set search_path = public as $$
  select c.code, n.name
  from internal.regional_chart(region, false) c
  left join internal.regional_chart('INTL', false) same on same.role = c.role or same.name = c.name
  join internal.accounts_in((
    select p.locale from memberships m join profiles p using (user_id)
    where m.workspace_id = workspace and m.role = 'owner' and is_live(m) order by m.created_at limit 1)) n
    on n.code = coalesce(same.code, case c.name when 'Power and heating' then '6110' when 'Accounting and advice' then '6600' else c.code end)
$$;

/* The region whose chart and taxes a workspace uses: the one that was chosen, else that of its country. */
create or replace function internal.tax_region(workspace uuid) returns text language sql stable set search_path = public as $$
  select coalesce((
    select coalesce(region, upper(country)) from unnest(array[settings -> 'tax_jurisdiction' ->> 'region', settings -> 'company_details' ->> 'country',
      country_code]) with ordinality given (country, place)
    left join (values ('AU', 'AUSTRALIA'), ('GB', 'UNITED KINGDOM'), ('GB', 'UK'), ('US', 'UNITED STATES'), ('SG', 'SINGAPORE'), ('NO', 'NORWAY'),
      ('INTL', 'OTHER')) known (region, name) on upper(country) in (region, name)
    where region is not null or country ~* '^[a-z]{2}$' order by place limit 1), 'INTL')
  from workspaces where id = workspace
$$;

/* Gives a workspace the accounts of its region, once. With a region that one is chosen from now on; accounts that exist stay. */
create or replace function ensure_default_chart_of_accounts(p_workspace_id uuid, p_region text default null) returns void
language plpgsql security definer set search_path = public as $$
declare region text := coalesce(upper(p_region), internal.tax_region(p_workspace_id));
begin
  if not is_backend() and p_workspace_id not in (select my_workspaces('finance', 'contribute')) then
    raise exception 'You may not keep the books of this workspace' using errcode = '42501';
  end if;
  if region !~ '^([A-Z]{2}|INTL)$' then raise exception 'There is no such region' using errcode = '23514'; end if;
  update workspaces set settings = merged_settings(settings, jsonb_build_object('tax_jurisdiction', jsonb_build_object('region', region)))
  where id = p_workspace_id and settings -> 'tax_jurisdiction' ->> 'region' is distinct from region;
  insert into finance_settings (workspace_id, financial_year_start) values (p_workspace_id, internal.first_month_in(internal.country_of(p_workspace_id)))
  on conflict (workspace_id) do nothing;
  if region not in ('AU', 'GB', 'US', 'SG', 'NO') then region := 'INTL'; end if;
  -- Of two people who open the books at once the second one finds them kept.
  update finance_settings set chart_region = region where workspace_id = p_workspace_id and chart_region is null;
  if not found then return; end if;
  perform internal.base_currency(p_workspace_id);
  insert into chart_of_accounts (workspace_id, code, name, account_type, balance_type, role, tax_rate)
  select p_workspace_id, c.code, coalesce(own.name, c.name), account_type, balance_type, role, tax_rate
  from internal.regional_chart(region, internal.speaks_norwegian(p_workspace_id)) c
  left join internal.account_names(p_workspace_id, region) own using (code)
  on conflict do nothing;
  update chart_of_accounts a set parent_id = above.id
  from internal.regional_chart(region, false) c join chart_of_accounts above on above.workspace_id = p_workspace_id and above.code = c.parent
  where a.workspace_id = p_workspace_id and a.code = c.code;
end $$;

-- Accounts from before, whose costs bear tax, and sales in countries that had no rates here.
call once('chart_of_accounts: usual tax', $$
  update chart_of_accounts a set tax_rate = c.tax_rate
  from finance_settings s cross join (values (true), (false)) v (is_norwegian) cross join lateral internal.regional_chart(s.chart_region, v.is_norwegian) c
  where a.workspace_id = s.workspace_id and (a.code, a.name, a.account_type) = (c.code, c.name, c.account_type) and a.tax_rate is null
    and c.tax_rate is not null and (a.account_type = 'expense' or s.chart_region = 'INTL')
$$);

-- Accounts from before there were names in all languages, which nobody has named since.
call once('chart_of_accounts: names in the language of the owner', $$
  update chart_of_accounts a set name = own.name
  from finance_settings s cross join lateral internal.account_names(s.workspace_id, s.chart_region) own
  join internal.regional_chart('INTL', false) c using (code)
  where a.workspace_id = s.workspace_id and (a.code, a.name) = (c.code, c.name)
$$);

-- Norwegian books of owners who read neither Norwegian nor English.
call once('chart_of_accounts: names in the language of the owner, in Norway', $$
  update chart_of_accounts a set name = own.name
  from finance_settings s cross join lateral internal.account_names(s.workspace_id, s.chart_region) own
  join internal.regional_chart('NO', false) c using (code)
  where s.chart_region = 'NO' and a.workspace_id = s.workspace_id and (a.code, a.name) = (c.code, c.name)
$$);

/* The account that postings use for a purpose. Money of a company moves on its own bank account, of that currency if it has one; the one with the
   role is there for all. A chart from before there was one gets it now, at its number or the next one that is free. */
drop function if exists internal.account_for(uuid, text);
create or replace function internal.account_for(workspace uuid, purpose text, company uuid default null, currency text default null) returns uuid
language plpgsql set search_path = public as $$
declare account uuid;
begin
  if purpose = 'bank' and company is not null then
    select c.id into account from bank_accounts b join chart_of_accounts c on c.workspace_id = workspace and c.id::text = b.metadata ->> 'gl_account_id'
    where b.entity_id = company order by b.currency is distinct from account_for.currency, b.created_at, b.id limit 1;
    if account is not null then return account; end if;
  end if;
  select id into account from chart_of_accounts where workspace_id = workspace and role = purpose;
  if account is null then
    perform ensure_default_chart_of_accounts(workspace);
    perform pg_advisory_xact_lock(hashtextextended('accounts ' || workspace, 0));
    insert into chart_of_accounts (workspace_id, code, name, account_type, balance_type, role)
    select workspace, (select min(n)::text from generate_series(c.code::int, c.code::int + 1000) n
      where not exists (select from chart_of_accounts where workspace_id = workspace and code = n::text)), coalesce(own.name, c.name),
      c.account_type, c.balance_type, c.role
    from internal.regional_chart((select chart_region from finance_settings where workspace_id = workspace), internal.speaks_norwegian(workspace)) c
    left join internal.account_names(workspace, (select chart_region from finance_settings where workspace_id = workspace)) own using (code)
    where c.role = purpose and not exists (select from chart_of_accounts where workspace_id = workspace and role = purpose);
    select id into account from chart_of_accounts where workspace_id = workspace and role = purpose;
  end if;
  return account;
end $$;
