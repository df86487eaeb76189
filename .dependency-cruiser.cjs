// Imports point down: platform, core, shared, realtime, the rooms, the shell. Nothing goes in a circle.
const floors = ['platform', 'core', 'shared', 'realtime'];
const rooms = '(account|home|shop|location|checkout|chat|orders|delivery|reviews|shop-manage)';

/** @type {import('dependency-cruiser').IConfiguration} */
module.exports = {
  forbidden: [
    ...floors.map((floor, i) => ({
      name: `${floor}-looks-up`,
      severity: 'error',
      from: { path: `^src/app/${floor}/` },
      to: { path: `^src/app/(${[...floors.slice(i + 1), rooms].join('|')}|[^/]+\\.ts$)` },
    })),
    {
      name: 'room-uses-the-shell',
      severity: 'error',
      from: { path: `^src/app/${rooms}/` },
      to: { path: '^src/app/[^/]+\\.ts$' },
    },
    {
      name: 'circle',
      severity: 'error',
      from: {},
      to: { circular: true, viaOnly: { dependencyTypesNot: ['dynamic-import', 'type-only'] } },
    },
    {
      name: 'app-uses-the-sandbox',
      comment: 'Tests may run against a city.',
      severity: 'error',
      from: { path: '^src/', pathNot: ['\\.spec\\.ts$', '^src/testing/'] },
      to: { path: '^sandbox/' },
    },
    {
      name: 'sandbox-runs-app-code',
      comment: 'The city may share the types of records and pure tables, never services.',
      severity: 'error',
      from: { path: '^sandbox/', pathNot: '\\.spec\\.ts$' },
      to: { path: '^src/app/', dependencyTypesNot: ['type-only', 'type-import'] },
    },
    {
      name: 'left-over-file',
      severity: 'error',
      from: { orphan: true, pathNot: ['\\.spec\\.ts$', '\\.d\\.ts$', '^src/web/', 'config\\.ts$'] },
      to: {},
    },
  ],
  options: {
    doNotFollow: { path: 'node_modules' },
    tsPreCompilationDeps: 'specify',
    tsConfig: { fileName: 'tsconfig.json' },
    enhancedResolveOptions: { exportsFields: ['exports'], conditionNames: ['import', 'require', 'node', 'default'] },
  },
};
