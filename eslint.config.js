import vue from 'eslint-plugin-vue'
import parser from 'vue-eslint-parser'

// Templates only: oxlint reads the scripts.
export default [
  {
    files: ['**/*.vue'],
    plugins: { vue },
    languageOptions: { parser, parserOptions: { parser: false } },
    rules: { 'vue/no-v-html': 'error', 'vue/require-v-for-key': 'error', 'vue/valid-v-for': 'error' },
  },
  // It cleans what it shows.
  { files: ['src/shared/texts/RichText.vue'], rules: { 'vue/no-v-html': 'off' } },
  { ignores: ['dist', 'node_modules', '.cache'] },
]
