import { readFileSync } from 'node:fs';

import angular from 'angular-eslint';
import { defineConfig } from 'eslint/config';
import ts from 'typescript-eslint';

const ionicBarrel = {
  name: '@ionic/angular',
  message:
    "Import the part by its subpath, like '@ionic/angular/ion-content': the barrel costs 145 kB at the first visit.",
};

const controller = (name) => ({
  name: `@ionic/angular/${name}`,
  message: `Import it from '@/core/overlays/${name}', which the first screen doesn't wait for.`,
});

const namesOfFlags = 'src/app/core/records/field-names.ts';

/** Read for each, so that an editor knows a name as soon as it stands there. */
const isNamed = (name) =>
  /flags = names\(`([^`]+)`/
    .exec(readFileSync(new URL(namesOfFlags, import.meta.url), 'utf8'))[1]
    .split(/\s+/)
    .includes(name);

/** Where single words are the backend's, too. Elsewhere only names with an underscore are. */
const describesRecords = /\bsrc.app\b.*[\\/]records\b|-service\.ts$/;

/** Some backends write yes and no as "1" and "0", and "0" reads yes wherever nobody knows that it is a flag. */
const namedFlag = {
  create(context) {
    const look = (node) => {
      const text = context.sourceCode.getText(node);
      // Other names are the app's own, or a courier's, who wants them back as they came.
      const [, name] = /^([a-z_]+)\??(?:: (?:boolean|flag)| = (?:true|false))\b/.exec(text) ?? [];
      const message = `Name it among the flags in ${namesOfFlags}: a backend's "0" reads yes otherwise`;
      const isTheirs = name?.includes('_') || describesRecords.test(context.filename);
      if (name && isTheirs && !isNamed(name)) context.report({ node, message });
    };
    return {
      TSPropertySignature: look,
      'Property[value.callee.name="flag"]': look,
      'ClassDeclaration[decorators.length=0] > ClassBody > PropertyDefinition': look,
    };
  },
};

export default defineConfig(
  { ignores: ['dist*/', '.angular/', '.cache/', 'src/assets/', 'look/', 'test-results/', 'android/', 'ios/'] },
  {
    files: ['**/*.ts'],
    extends: [...ts.configs.recommendedTypeChecked, ...angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    languageOptions: {
      parserOptions: { project: './tsconfig.all.json', tsconfigRootDir: import.meta.dirname },
    },
    rules: {
      '@angular-eslint/component-class-suffix': 'off',
      '@angular-eslint/directive-class-suffix': 'off',
      '@angular-eslint/component-selector': ['error', { type: 'element', prefix: 'app', style: 'kebab-case' }],
      '@angular-eslint/directive-selector': ['error', { type: 'attribute', prefix: 'app', style: 'camelCase' }],
      '@angular-eslint/prefer-on-push-component-change-detection': 'error',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
      '@typescript-eslint/no-misused-promises': ['error', { checksVoidReturn: false }],
      '@typescript-eslint/unbound-method': 'off',
      'no-restricted-imports': [
        'error',
        { paths: [ionicBarrel, controller('modal-controller'), controller('popover-controller')] },
      ],
    },
  },
  {
    files: ['src/app/**/*.ts'],
    plugins: { records: { rules: { 'named-flag': namedFlag } } },
    rules: { 'records/named-flag': 'error' },
  },
  {
    files: ['**/*.spec.ts', 'e2e/**/*.ts'],
    rules: {
      '@typescript-eslint/no-unsafe-assignment': 'off',
      '@typescript-eslint/no-unsafe-member-access': 'off',
      '@typescript-eslint/no-unsafe-argument': 'off',
      '@typescript-eslint/no-unsafe-call': 'off',
      '@typescript-eslint/no-unsafe-return': 'off',
      '@typescript-eslint/require-await': 'off',
      '@angular-eslint/component-selector': 'off',
      '@angular-eslint/prefer-on-push-component-change-detection': 'off',
    },
  },
  {
    files: ['**/*.html'],
    extends: [...angular.configs.templateRecommended, ...angular.configs.templateAccessibility],
  },
);
