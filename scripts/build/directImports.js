const fs = require('node:fs');
const path = require('node:path');

const { findFile, findOrigin } = require('./findOrigin');

const router = path.dirname(require.resolve('expo-router/package.json'));
const components = path.join(path.dirname(require.resolve('react-native-web/package.json')), 'dist/exports');

/** Where `name` of `source` comes from: a module, and what it is called there. Nothing where that can't be told. */
function findDirect(from, source, name) {
  if (source === 'react-native') {
    const isThere = fs.existsSync(path.join(components, name));
    return isThere ? { module: `react-native-web/dist/exports/${name}`, name: 'default' } : undefined;
  }
  const origin = findOrigin(source.startsWith('.') ? findFile(from, source) : require.resolve(source), name);
  if (!origin) return undefined;
  const module = `expo-router/${path.relative(router, origin.file).replace(/(\.web)?\.js$/, '')}`;
  return { module, name: origin.name };
}

/**
 * For Babel. Whoever takes one thing of the router gets it straight from the file that makes it, and so does the router
 * itself with what it takes of React Native. Through the lists of all that there is, all of it would come with the first
 * page.
 */
module.exports = ({ types: t }) => ({
  visitor: {
    // import { useRouter } from 'expo-router'
    ImportDeclaration(declaration, { filename }) {
      const { source, specifiers } = declaration.node;
      if (!/^expo-router(\/|$)/.test(source.value) || !specifiers.every((one) => t.isImportSpecifier(one))) return;
      const direct = specifiers.map(({ imported }) => findDirect(filename, source.value, imported.name));
      if (specifiers.length === 0 || !direct.every((one) => one && one.module !== source.value)) return;
      const imports = direct.map(({ module, name }, index) => {
        const specifier = t.importSpecifier(specifiers[index].local, t.identifier(name));
        return t.importDeclaration([specifier], t.stringLiteral(module));
      });
      declaration.replaceWithMultiple(imports);
    },

    // const native_1 = require("../native") in the router's own files, which then use native_1.useTheme
    VariableDeclaration(declaration, { filename }) {
      if (!filename.startsWith(`${router}/build/`) || !declaration.parentPath.isProgram()) return;
      const [{ id, init }] = declaration.node.declarations;
      const isRequire = t.isCallExpression(init) && t.isIdentifier(init.callee, { name: 'require' });
      if (!isRequire || !t.isIdentifier(id) || !/^(react-native$|\.)/.test(init.arguments[0].value)) return;
      const uses = declaration.scope.getBinding(id.name).referencePaths.map((use) => use.parentPath);
      if (uses.length === 0 || !uses.every((use) => use.isMemberExpression({ computed: false }))) return;
      const direct = uses.map(({ node }) => findDirect(filename, init.arguments[0].value, node.property.name));
      if (!direct.every(Boolean)) return;

      const modules = [...new Set(direct.map(({ module }) => module))];
      const locals = new Map(modules.map((module) => [module, declaration.scope.generateUidIdentifier(id.name)]));
      uses.forEach((use, index) => {
        const { module, name } = direct[index];
        use.replaceWith(t.memberExpression(t.cloneNode(locals.get(module)), t.identifier(name)));
      });
      const requires = modules.map((module) => {
        const required = t.callExpression(t.identifier('require'), [t.stringLiteral(module)]);
        return t.variableDeclaration('const', [t.variableDeclarator(locals.get(module), required)]);
      });
      declaration.replaceWithMultiple(requires);
    },
  },
});
