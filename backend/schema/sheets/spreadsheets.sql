call project_table('spreadsheets', 'sheet');
alter table spreadsheets
  add column if not exists data jsonb;
