import { readdirSync } from 'node:fs';
import angular from 'angular-eslint';
import { createTypeScriptImportResolver } from 'eslint-import-resolver-typescript';
import importX from 'eslint-plugin-import-x';
import { defineConfig } from 'eslint/config';
import tseslint from 'typescript-eslint';

/** The app's layers. Each imports only from those before it, and loads anything from later ones with `import()`. */
const layers = ['infrastructure', 'platform', 'services', 'components', 'areas'];

/** The other areas that an area may import from. No two of them import from each other. */
const uses = {
  approvals: ['purchase-orders'],
  diary: ['opportunities', 'tasks'],
  outbox: ['purchase-orders', 'time-sheets', 'deliveries', 'plant-off-hire'],
  'plant-off-hire': ['deliveries'],
  settings: [
    'contract-enquiries',
    'deliveries',
    'error-log',
    'plant-off-hire',
    'purchase-orders',
    'tasks',
    'time-sheets',
  ],
  tasks: ['opportunities'],
};

const layerRules = layers.map((layer, i) => ({
  files: [`src/app/${layer}/**/*.ts`],
  ignores: ['**/*.spec.ts'],
  rules: {
    '@typescript-eslint/no-restricted-imports': [
      'error',
      {
        patterns: [
          {
            regex: `^(\\.\\./)+(${[...layers.slice(i + 1), 'app\\.'].join('|')})`,
            message: `${layer} must not import from a later layer.`,
          },
          ...(layer === 'platform'
            ? []
            : [
                {
                  regex: '^(@?capacitor|@aparajita|@onesignal|cordova)',
                  message: 'Device plug-ins are used in platform/ only.',
                },
              ]),
        ],
      },
    ],
  },
}));

export default defineConfig(
  { ignores: ['dist/', '.angular/', 'node_modules/', 'test-results/', 'playwright-report/', 'android/', 'ios/'] },
  {
    files: ['**/*.ts'],
    extends: [
      tseslint.configs.recommendedTypeChecked,
      tseslint.configs.stylisticTypeChecked,
      importX.flatConfigs.typescript,
    ],
    plugins: { 'import-x': importX },
    settings: { 'import-x/resolver-next': [createTypeScriptImportResolver({ project: 'tsconfig.spec.json' })] },
    languageOptions: {
      parserOptions: {
        project: ['tsconfig.spec.json', 'tsconfig.examples.json', 'tsconfig.worker.json', 'tsconfig.node.json'],
      },
    },
    rules: {
      'import-x/no-cycle': ['error', { allowUnsafeDynamicCyclicDependency: true }],
      '@typescript-eslint/consistent-type-imports': ['error', { fixStyle: 'inline-type-imports' }],
      '@typescript-eslint/no-non-null-assertion': 'off',
      '@typescript-eslint/prefer-nullish-coalescing': ['error', { ignorePrimitives: { string: true } }],
      '@typescript-eslint/restrict-template-expressions': ['error', { allowNumber: true, allowBoolean: true }],
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_' }],
      eqeqeq: ['error', 'always', { null: 'ignore' }],
    },
  },
  {
    files: ['src/**/*.ts'],
    extends: [angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    rules: {
      '@angular-eslint/component-selector': ['error', { type: 'element', prefix: ['app', 'mlo'], style: 'kebab-case' }],
      '@angular-eslint/component-class-suffix': ['error', { suffixes: ['Component', 'Page'] }],
    },
  },
  { files: ['src/**/*.html'], extends: [angular.configs.templateRecommended, angular.configs.templateAccessibility] },
  {
    files: ['src/**/*.ts', 'back-office/**/*.ts', 'tools/**/*.ts'],
    ignores: ['**/*.spec.ts', 'src/testing/**', 'src/test-*.ts'],
    rules: { 'max-lines': ['error', { max: 400 }] },
  },
  {
    files: ['**/*.spec.ts', 'src/testing/**', 'e2e/**/*.ts'],
    rules: { '@typescript-eslint/unbound-method': 'off' },
  },
  ...layerRules,
  {
    files: ['src/app/**/*.ts'],
    ignores: ['src/app/infrastructure/utils/money.ts', '**/*.spec.ts'],
    rules: {
      'no-restricted-properties': [
        'error',
        ...['toFixed', 'toPrecision'].map(property => ({
          property,
          message: 'Round figures with the functions in infrastructure/utils/money.ts.',
        })),
      ],
    },
  },
  {
    files: ['src/app/areas/**/*.ts'],
    rules: {
      'import-x/no-restricted-paths': [
        'error',
        {
          zones: readdirSync('src/app/areas').map(area => ({
            target: `src/app/areas/${area}`,
            from: 'src/app/areas',
            except: [area, ...(uses[area] ?? [])],
            message: 'Code that several areas need belongs in services/ or components/.',
          })),
        },
      ],
    },
  },
  {
    files: ['src/app/*.ts', 'src/app/{services,areas/home,components/mlo-icon}/**/*.ts'],
    ignores: ['**/*.spec.ts'],
    rules: {
      'no-restricted-imports': [
        'error',
        {
          name: '@ionic/angular',
          allowTypeImports: true,
          message:
            'The first page loads this file: import single controls, such as "@ionic/angular/ion-item", or it has to load them all.',
        },
      ],
    },
  },
);
