#pragma once

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

#include "base/errors.h"

namespace framework {

// A node with its children by key, in the order of adding. The default value stands for "no value".
template <class TKey, class TValue>
class TreeNode {
 public:
  using Flattened = std::vector<std::pair<std::vector<TKey>, TValue>>;

  TreeNode(TKey key, TValue value) : Key(std::move(key)), Value(std::move(value)) {}
  TreeNode(const TreeNode&) = delete;

  const TKey Key;
  TValue Value;

  TreeNode* Parent() const { return parent; }
  auto begin() const { return children.begin(); }
  auto end() const { return children.end(); }

  TreeNode* Get(const TKey& key) const {
    const auto found = Find(key);
    return found == children.end() ? nullptr : found->get();
  }

  // The child of that key, added first if there is none.
  TreeNode& Fetch(const TKey& key) {
    TreeNode* child = Get(key);
    return child ? *child : Add(key, TValue{});
  }

  TreeNode& Add(TKey key, TValue value) { return Add(std::make_shared<TreeNode>(std::move(key), std::move(value))); }

  // Takes the node from its parent, if it has one. When its key is taken here, it stays where it was.
  TreeNode& Add(std::shared_ptr<TreeNode> node) {
    if (node->parent != this && Get(node->Key)) throw base::DuplicateKeyError("key");
    if (node->parent) std::erase(node->parent->children, node);
    node->parent = this;
    return *children.emplace_back(std::move(node));
  }

  void Flatten(std::vector<TKey> keychain, Flattened& entries) const {
    if (Key != TKey{}) keychain.push_back(Key);
    if (Value != TValue{}) entries.emplace_back(keychain, Value);
    for (const auto& child : children) child->Flatten(keychain, entries);
  }

  ~TreeNode() {
    for (const auto& child : children) child->parent = nullptr;
  }

 private:
  auto Find(const TKey& key) const {
    return std::find_if(children.begin(), children.end(), [&key](const auto& child) { return child->Key == key; });
  }

  TreeNode* parent = nullptr;
  std::vector<std::shared_ptr<TreeNode>> children;
};

// Values stored under chains of keys. Walking it gives the root's children.
template <class TKey, class TValue>
class Tree {
 public:
  using Node = TreeNode<TKey, TValue>;

  Node Root{TKey{}, TValue{}};

  // Looks one level deep.
  Node* Get(const TKey& key) const { return Root.Get(key); }

  void Add(const std::vector<TKey>& keychain, TValue value) {
    Node* node = &Root;
    for (const TKey& key : keychain) node = &node->Fetch(key);
    node->Value = std::move(value);
  }

  // Every stored value with its chain, parents before children.
  typename Node::Flattened Flatten() const {
    typename Node::Flattened entries;
    Root.Flatten({}, entries);
    return entries;
  }

  auto begin() const { return Root.begin(); }
  auto end() const { return Root.end(); }
};

}  // namespace framework
