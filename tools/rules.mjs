// node tools/rules.mjs > database.rules.json: who may read and write what, as the live database takes it.
import { register } from 'tsx/esm/api';

register();
const { databaseRules } = await import('../sandbox/realtime/rules.ts');
console.log(JSON.stringify({ rules: databaseRules }, null, 2));
