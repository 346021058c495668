-- Where superannuation of employees goes.
create table if not exists super_funds (
  id uuid primary key default gen_random_uuid(),
  fund_name text not null,
  usi text,
  abn text
);
call managed_table('super_funds', 'hr');
call recorded('super_funds', 'pension_fund', 'fund_name');
