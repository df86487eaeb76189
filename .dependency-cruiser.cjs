// Imports point down this list, and never in a circle. The shell, directly in src/app/, stands above all of it.
const floors = [
  'home',
  'shop-manage/back-office',
  'shop-manage/catalogue',
  'chat',
  'orders',
  'delivery',
  'checkout',
  'shop',
  'account',
  'reviews',
  'search',
  'location',
  'realtime',
  'shared',
  'core',
  'platform',
];

/** @type {import('dependency-cruiser').IConfiguration} */
module.exports = {
  forbidden: [
    ...floors.map((floor, i) => ({
      name: `${floor.replace('/', '-')}-looks-up`,
      comment: 'A modal may be opened upwards by a dynamic import; its small opener lies with the lower room.',
      severity: 'error',
      from: { path: `^src/app/${floor}/` },
      to: {
        path: `^src/app/(${[...floors.slice(0, i).map((above) => `${above}/`), '[^/]+\\.ts$'].join('|')})`,
        dependencyTypesNot: ['dynamic-import'],
      },
    })),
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
